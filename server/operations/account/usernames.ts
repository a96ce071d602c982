import { ERROR_CODES } from '../../../src/core/errorCodes';
import { type Call, type Cloud, type Data, Refusal } from '../cloud';
import { newRecord } from '../records';
import { createPublicCode } from '../users';

/** One document for each taken name, with its owner's public code. It decides who has them; profiles only repeat them. */
export const USERNAMES = 'usernames';

/** Upper and lower case are one name. Any text can be a name, but not a document's id. */
const pathOf = (username: string) =>
  `${USERNAMES}/${Buffer.from(username.trim().normalize('NFKC').toLowerCase()).toString('base64url')}`;

const ownName = (uid: string) => ({
  from: USERNAMES,
  where: [['userId', '==', uid] as ['userId', '==', string]],
  limit: 1,
});

/**
 * Gives the name and the code that the user now has: the first ones stay for good. Who has given up a name has a `code`
 * already.
 */
export const claimUsername = (call: Call, username: string, code = createPublicCode(call)) => {
  const { cloud, uid } = call;
  return cloud.transaction(async transaction => {
    const [own] = await transaction.query(ownName(uid));
    if (own) {
      const { username: name, code: ownCode = code } = own.data;
      return { username: String(name), code: String(ownCode) };
    }
    const path = pathOf(username);
    if (await transaction.get(path)) throw new Refusal('already-exists', ERROR_CODES.ZUND_USERNAME_TAKEN);
    transaction.set(path, newRecord({ userId: uid, username, code }));
    return { username, code };
  });
};

export const freeUsername = ({ cloud, uid }: Pick<Call, 'cloud' | 'uid'>) =>
  cloud.transaction(async transaction => {
    for (const { path } of await transaction.query(ownName(uid))) transaction.remove(path);
  });

/** A public code as people copy or type it. */
const CODE = /^#?([A-Z\d]{8})$/;

/** By the whole name, or by the code: that first, as a name that looks like somebody's code could be taken to pass for them. */
export const findUserId = async (cloud: Cloud, written: string) => {
  const name = written.trim();
  const code = CODE.exec(name.toUpperCase())?.[1];
  const [byCode] = code
    ? await cloud.query({ from: USERNAMES, where: [['code', '==', code]], limit: 1 })
    : [];
  const found: Data | undefined = byCode?.data ?? (name ? await cloud.get(pathOf(name)) : undefined);
  return found && String(found.userId);
};
