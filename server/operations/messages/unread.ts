import { USERS_NOTIF_FIELDS } from '../../../src/core/fields';
import { CAMPAIGNS, NOTIF, USERS_NOTIF } from '../../../src/core/paths';
import { type Call, increment } from '../cloud';

const { BADGE, CAMPAIGN_UNREAD } = USERS_NOTIF_FIELDS;

/** Counts a new message for everybody whom it is addressed to but the caller. The app sets the counters back. */
export const countUnread = async (
  { cloud, uid }: Pick<Call, 'cloud' | 'uid'>,
  campaignId: string,
  to: string[],
) => {
  const counters = to
    .filter(userId => userId !== uid)
    .flatMap(userId => [
      `${USERS_NOTIF}/${userId}/${CAMPAIGNS}/${campaignId}/${CAMPAIGN_UNREAD}`,
      `${USERS_NOTIF}/${userId}/${NOTIF}/${BADGE}`,
    ]);
  if (counters.length)
    await cloud.realtime.update(Object.fromEntries(counters.map(path => [path, increment(1)])));
};
