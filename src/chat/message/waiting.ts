import { MESSAGE_STATUS } from '../../core/constants';
import { SECOND } from '../../core/time';
import type { LocalMessage } from '../../data/app/records';
import { useLasting } from '../../ui/useLasting';

/** What is said of it promises that the message outlives the page. */
export const checkIsWaiting = ({ status, isUnderway }: Pick<LocalMessage, 'status' | 'isUnderway'>) =>
  status === MESSAGE_STATUS.PENDING && !isUnderway;

/** Then it is no longer the moment that every message takes. */
const LONG = 8 * SECOND;

export const useIsLate = (isWaiting: boolean) => useLasting(isWaiting, LONG);
