import {
  ACTIVITY,
  CAMPAIGNS,
  CONTACTS,
  PATRONS_OBJ,
  USERS,
  USERS_BLOCKS,
  USERS_DEVICES,
  USERS_GUIDES,
  USERS_NOTIF,
  USERS_STATUS,
} from '../../../src/core/paths';
import { MINUTE } from '../../../src/core/time';
import type { Call, Operation } from '../cloud';
import { addJob, type Job } from '../jobs';
import { banPath, devicesNode, jobPath, privateUserNode, userNode } from '../paths';
import { userPictures } from '../pictures/files';
import { removeCollection } from '../removal';
import { getUser } from '../users';
import { freeUsername } from './usernames';

type Step = (call: Pick<Call, 'cloud' | 'uid'>) => Promise<unknown>;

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
  const nodes = [USERS_NOTIF, USERS_BLOCKS, USERS_DEVICES, USERS_GUIDES, USERS_STATUS, PATRONS_OBJ];
  await cloud.realtime.update(Object.fromEntries(nodes.map(node => [`${node}/${uid}`, null])));
};

/** What was sent to them lies in the outbox. */
const forgetPost: Step = async ({ cloud, uid }) => {
  const account = await cloud.accounts.get(uid);
  const devices = (await cloud.realtime.get(devicesNode(uid))) as Record<string, { t?: string }> | null;
  const given = (receivers: (string | undefined)[]) => receivers.filter(receiver => receiver !== undefined);
  await cloud.post.forget(
    given([account?.email, account?.phoneNumber]),
    given(Object.values(devices ?? {}).map(({ t }) => t)),
  );
};

/**
 * Once the private record is gone the app signs the user out, so nothing may be left to do after it. Who is banned keeps
 * the sign-in account, the user name and the ban: else the same person could sign up anew under both.
 */
export const forgetAccount: Step = async call => {
  const { cloud, uid } = call;
  if (await cloud.get(banPath(uid))) {
    await cloud.realtime.update({ [privateUserNode(uid)]: { protected: { banned: true } } });
    return;
  }
  await freeUsername(call);
  if (await cloud.accounts.get(uid)) await cloud.accounts.remove(uid);
  await cloud.realtime.update({ [privateUserNode(uid)]: null });
};

/**
 * `endFeatures` puts an end to what the user owns or takes part in. The user waits for the whole deletion; what a stop of
 * the server leaves of it, the job does. So, and where an answer was lost, each step must bear being run twice.
 */
export const createDeletion = (endFeatures: ((call: Call) => Promise<unknown>)[]) => {
  const steps = [closeProfile, ...endFeatures, forgetPost, removeRecords, forgetAccount];
  const run = async (call: Call) => {
    for (const step of steps) await step(call);
  };
  const deleteAccount: Operation = async call => {
    const { cloud, uid, now } = call;
    const id = `deleteAccount-${uid}`;
    const at = new Date(now().getTime() + MINUTE);
    await cloud.transaction(async transaction =>
      addJob(call, transaction, { kind: 'finishDeletion', at, args: { userId: uid }, id }),
    );
    await run(call);
    await cloud.transaction(async transaction => transaction.remove(jobPath(id)));
  };
  const finishDeletion: Job = (call, { userId }) => run({ ...call, uid: String(userId) });
  return { deleteAccount, finishDeletion };
};
