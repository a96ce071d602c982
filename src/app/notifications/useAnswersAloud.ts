import { useEffect } from 'react';
import { ATJ_STATUS } from '../../core/constants';
import { isWeb } from '../../core/env';
import { useUserId } from '../../core/store';
import { fsAskingToJoin } from '../../data/app';
import { t } from '../../i18n';
import { say } from '../../platform/say';
import { describeRequest } from '../../ui/listings/LFPDescription';

const { ASKED, ACCEPTED, REJECTED } = ATJ_STATUS;

const follow = () => {
  let waiting = new Set<string>();
  return fsAskingToJoin.onSnapshot(requests => {
    for (const request of requests) {
      const isAnswered = request.status === ACCEPTED || request.status === REJECTED;
      if (isAnswered && waiting.has(request.key)) {
        say(`${request.lfp?.name}: ${describeRequest(request, t).text}`);
      }
    }
    waiting = new Set(requests.filter(({ status }) => status === ASKED).map(({ key }) => key));
  });
};

/** Browsers get no pushes: there those who listen to the page are told how their requests to join were answered. */
export const useAnswersAloud = () => {
  const userId = useUserId();
  useEffect(() => (isWeb && userId ? follow() : undefined), [userId]);
};
