import { NOTIFICATIONS_CHANNELS } from '../../src/core/constants';
import { USERS_NOTIF_FIELDS } from '../../src/core/fields';
import type { Cloud } from './cloud';
import { notifNode } from './paths';
import { getPrivateUser } from './users';

const { BADGE, COLLAPSE, PUSH } = USERS_NOTIF_FIELDS;
const { NOTIFICATION_CHANNEL_ID, NOTIFICATION_CHANNEL_SILENCE_ID } = NOTIFICATIONS_CHANNELS;

export interface PushText {
  title: string;
  body?: string;
}

interface Options {
  data: Record<string, string>;
  /** Of those with the same group a user may choose to see the last one only. */
  group?: string;
  /** Whether one of the group lies unread already: then the next one makes no sound. */
  isFollowing?: boolean;
}

/** To all devices of a user, in the user's language and with the user's settings. */
export const sendPush = async (
  cloud: Pick<Cloud, 'realtime' | 'post'>,
  userId: string,
  write: (locale: string | undefined) => PushText,
  { data, group, isFollowing = false }: Options,
) => {
  const [user, found] = await Promise.all([
    getPrivateUser(cloud, userId),
    cloud.realtime.get(notifNode(userId)),
  ]);
  const settings = (found ?? {}) as Record<string, unknown>;
  const tokens = Object.keys(user?.tokens ?? {});
  if (!tokens.length || settings[PUSH] === false) return;
  const isGrouped = !!group && settings[COLLAPSE] === true;
  await cloud.post.push({
    tokens,
    ...write(user?.locale),
    data,
    channelId: isGrouped && isFollowing ? NOTIFICATION_CHANNEL_SILENCE_ID : NOTIFICATION_CHANNEL_ID,
    count: Number(settings[BADGE] ?? 0),
    ...(isGrouped && { group }),
  });
};
