import { USERS_NOTIF_FIELDS } from '../../../src/core/fields';
import { type Call, increment } from '../cloud';
import { notifNode, unreadNode } from '../paths';

const { BADGE } = USERS_NOTIF_FIELDS;

/** Counts a new message for everybody whom it is addressed to but the caller. The app sets the counters back. */
export const countUnread = async (
  { cloud, uid }: Pick<Call, 'cloud' | 'uid'>,
  campaignId: string,
  to: string[],
) => {
  const counters = to
    .filter(userId => userId !== uid)
    .flatMap(userId => [unreadNode(userId, campaignId), `${notifNode(userId)}/${BADGE}`]);
  if (counters.length)
    await cloud.realtime.update(Object.fromEntries(counters.map(path => [path, increment(1)])));
};
