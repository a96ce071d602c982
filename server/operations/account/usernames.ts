import { ERROR_CODES } from '../../../src/core/errorCodes';
import { type Call, type Cloud, type Data, Refusal } from '../cloud';
import { newRecord } from '../records';

/** One document for each taken name. It decides who has the name; profiles only repeat it. */
export const USERNAMES = 'usernames';

/** Upper and lower case are one name. Any text can be a name, but not a document's id. */
const pathOf = (username: string) =>
  `${USERNAMES}/${Buffer.from(username.trim().normalize('NFKC').toLowerCase()).toString('base64url')}`;

const ownName = (uid: string) => ({
  from: USERNAMES,
  where: [['userId', '==', uid] as ['userId', '==', string]],
  limit: 1,
});

/** Gives the name that the user now has: the first one stays for good. */
export const claimUsername = ({ cloud, uid }: Call, username: string) =>
  cloud.transaction(async transaction => {
    const [own] = await transaction.query(ownName(uid));
    if (own) return String(own.data.username);
    const path = pathOf(username);
    if (await transaction.get(path)) throw new Refusal('already-exists', ERROR_CODES.ZUND_USERNAME_TAKEN);
    transaction.set(path, newRecord({ userId: uid, username }));
    return username;
  });

export const freeUsername = ({ cloud, uid }: Pick<Call, 'cloud' | 'uid'>) =>
  cloud.transaction(async transaction => {
    for (const { path } of await transaction.query(ownName(uid))) transaction.remove(path);
  });

export const findUserId = async (cloud: Cloud, username: string) => {
  const found: Data | undefined = username.trim() ? await cloud.get(pathOf(username)) : undefined;
  return found && String(found.userId);
};
