import emptyRequests from '../../../common/assets/images/empty/requests.png';
import type { Translate } from '../../i18n';

/** What stands where nobody asks to join, or not any more. */
export const getNoRequests = (t: Translate) => ({
  emptyDrawing: emptyRequests,
  emptyTitle: t('client:lookingForPlayers.askedToJoin.emptyTitle'),
  emptyText: t('client:lookingForPlayers.askedToJoin.emptyText'),
});
