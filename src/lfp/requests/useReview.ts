import { logEvent } from '../../core/analytics';
import { callableLfpRespondAskToJoin } from '../../core/callables';
import { Toast } from '../../core/toast';
import { useTranslation } from '../../i18n';
import { useCall } from '../useCall';

/** Answers requests to join, one at a time. */
export const useReview = (onDone?: () => void) => {
  const { t } = useTranslation();
  const [isBusy, run] = useCall('AskingToJoin review');
  const review = (answer: Parameters<typeof callableLfpRespondAskToJoin>[0]) =>
    run(
      () => callableLfpRespondAskToJoin(answer),
      () => {
        logEvent(answer.accept ? 'ASK_TO_JOIN_ACCEPTED' : 'ASK_TO_JOIN_REJECTED', { reply: !!answer.reply });
        Toast.success(t(`client:lookingForPlayers.askedToJoin.${answer.accept ? 'accepted' : 'rejected'}`));
        onDone?.();
      },
    );
  return [isBusy, review] as const;
};
