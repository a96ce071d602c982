import { useRef } from 'react';
import { logEvent } from '../../core/analytics';
import { callableLfpRespondAskToJoin } from '../../core/callables';
import { Toast } from '../../core/toast';
import { useTranslation } from '../../i18n';
import { useCall } from '../useCall';

/** Milliseconds in which a second press lands on the next request, which has taken the place of the answered one. */
const SECOND_PRESS = 500;

/** Answers requests to join, one at a time. */
export const useReview = () => {
  const { t } = useTranslation();
  const [isBusy, run] = useCall('AskingToJoin review');
  const pressedAt = useRef(0);
  const review = async (answer: Parameters<typeof callableLfpRespondAskToJoin>[0], onDone?: () => void) => {
    if (Date.now() - pressedAt.current < SECOND_PRESS) return;
    pressedAt.current = Date.now();
    await run(
      () => callableLfpRespondAskToJoin(answer),
      () => {
        logEvent(answer.accept ? 'ASK_TO_JOIN_ACCEPTED' : 'ASK_TO_JOIN_REJECTED', { reply: !!answer.reply });
        Toast.success(t(`client:lookingForPlayers.askedToJoin.${answer.accept ? 'accepted' : 'rejected'}`));
        onDone?.();
      },
    );
  };
  return [isBusy, review] as const;
};
