import { forgetAccount } from './account/deleteAccount';
import type { Cloud } from './cloud';
import { endListings } from './listings/hostListings';
import { banPath, privateUserNode, supporterNode, userNode } from './paths';
import { newRecord } from './records';
import { getPrivateUser, getUser } from './users';

/** What the host decides about a user. */

/**
 * The access rules go by the document, others see it on the public record, and the private one signs the user out of
 * the app.
 */
export const setBanned = async (cloud: Cloud, uid: string, banned: boolean) => {
  await cloud.transaction(async ({ set, remove }) =>
    banned ? set(banPath(uid), newRecord({})) : remove(banPath(uid)),
  );
  await cloud.realtime.update({
    [`${userNode(uid)}/protected/banned`]: banned || null,
    [`${privateUserNode(uid)}/protected/banned`]: banned || null,
  });
  // Nobody would answer those who ask to join.
  if (banned) await endListings(cloud, uid);
  // A deletion waited for this.
  if (!banned && (await getUser(cloud, uid))?.deleted) await forgetAccount({ cloud, uid });
};

export const setTranslator = ({ realtime }: Cloud, uid: string, translator: boolean) =>
  realtime.update({ [`${privateUserNode(uid)}/protected/translator`]: translator || null });

/** Without a tier the user is no supporter any more. What a supporter has chosen to hide stays hidden. */
export const setSupporter = async (cloud: Cloud, uid: string, tier: number | undefined) => {
  const [user, own] = await Promise.all([getUser(cloud, uid), getPrivateUser(cloud, uid)]);
  const { n: name, h: isHidden, hs: hidesSword } = own?.patreon ?? {};
  await cloud.realtime.update({
    [`${userNode(uid)}/protected/warrior`]: tier ? true : null,
    [`${userNode(uid)}/protected/hideSword`]: hidesSword || null,
    [`${privateUserNode(uid)}/protected/hideAds`]: tier ? true : null,
    [`${privateUserNode(uid)}/patreon/t`]: tier ?? null,
    [supporterNode(uid)]: tier && !isHidden ? { n: name || user?.name, t: tier } : null,
  });
};

/** Brings the supporters' list up to what a supporter has changed. */
export const followSupporter = async (cloud: Cloud, uid: string) => {
  const tier = (await getPrivateUser(cloud, uid))?.patreon?.t;
  if (tier) await setSupporter(cloud, uid, tier);
};
