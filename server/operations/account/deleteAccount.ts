import {
  ACTIVITY,
  CAMPAIGNS,
  CONTACTS,
  PATRONS_OBJ,
  USERS,
  USERS_DEVICES,
  USERS_GUIDES,
  USERS_NOTIF,
  USERS_STATUS,
} from '../../../src/core/paths';
import type { Call, Operation } from '../cloud';
import { banPath, privateUserNode, userNode } from '../paths';
import { userPictures } from '../pictures/files';
import { removeCollection } from '../removal';
import { getPrivateUser, getUser } from '../users';
import { freeUsername } from './usernames';

type Step = (call: Call) => Promise<unknown>;

/** Name and code stay, marked as deleted: messages in others' campaigns still name their sender. */
const closeProfile: Step = async ({ cloud, uid }) => {
  const { name, protected: { code, banned } = {} } = (await getUser(cloud, uid)) ?? {};
  const profile = {
    name: name ?? null,
    deleted: true,
    protected: { code: code ?? null, banned: banned ?? null },
  };
  await cloud.realtime.update({ [userNode(uid)]: profile });
  await cloud.files.removeAll(userPictures(uid));
};

const removeRecords: Step = async ({ cloud, uid }) => {
  for (const name of [CAMPAIGNS, CONTACTS, ACTIVITY])
    await removeCollection(cloud, `${USERS}/${uid}/${name}`);
  const nodes = [USERS_NOTIF, USERS_DEVICES, USERS_GUIDES, USERS_STATUS, PATRONS_OBJ];
  await cloud.realtime.update(Object.fromEntries(nodes.map(node => [`${node}/${uid}`, null])));
};

/** Once the private record is gone the app signs the user out, so nothing may be left to do after it. */
const removeAccount: Step = async ({ cloud, uid }) => {
  const [account, own] = await Promise.all([cloud.accounts.get(uid), getPrivateUser(cloud, uid)]);
  const receivers = [account?.email, account?.phoneNumber, ...Object.keys(own?.tokens ?? {})];
  await cloud.post.forget(receivers.filter(receiver => receiver !== undefined));
  // Of who is banned the account stays, closed: else the same address would open a new one.
  if (await cloud.get(banPath(uid))) await cloud.accounts.update(uid, { disabled: true });
  else if (account) await cloud.accounts.remove(uid);
  await cloud.realtime.update({ [privateUserNode(uid)]: null });
};

/**
 * `endFeatures` puts an end to what the user owns or takes part in. A deletion that stopped half way is sent again, and so
 * is one whose answer was lost: each step must bear being run twice.
 */
export const deleteAccount = (endFeatures: Step[]): Operation => {
  const steps = [closeProfile, ...endFeatures, freeUsername, removeRecords, removeAccount];
  return async call => {
    for (const step of steps) await step(call);
  };
};
