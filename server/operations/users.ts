import { ERROR_CODES } from '../../src/core/errorCodes';
import type { AlignmentPoints } from '../../src/core/records';
import { getUserPermissions, type UserRecord } from '../../src/messaging/permissions/users';
import { type Call, type Cloud, type Operation, Refusal } from './cloud';
import { contactPath, privateUserNode, userNode } from './paths';

interface PublicUser extends UserRecord {
  name?: string;
  avatarUrl?: string;
  privacy?: { privateMessages?: string };
  protected?: UserRecord['protected'] & {
    alignment?: AlignmentPoints;
    code?: string;
    createdAt?: number;
    hideSword?: boolean;
  };
}

interface PrivateUser {
  username?: string;
  usernameDisplay?: string;
  locale?: string;
  patreon?: { n?: string; h?: boolean; hs?: boolean; t?: number };
  protected?: { banLFPUntil?: number; confirmedEmail?: boolean; banned?: boolean; translator?: boolean };
}

export const getUser = async (
  { realtime }: Pick<Cloud, 'realtime'>,
  uid: string,
): Promise<PublicUser | undefined> => (await realtime.get(userNode(uid))) ?? undefined;

export const getPrivateUser = async (
  { realtime }: Pick<Cloud, 'realtime'>,
  uid: string,
): Promise<PrivateUser | undefined> => (await realtime.get(privateUserNode(uid))) ?? undefined;

/** Neither banned nor deleted. */
export const checkIsActive = (user: PublicUser | undefined) => getUserPermissions(user).EDIT;

/** Whether one of the two has blocked the other. */
export const checkIsBlocked = async (cloud: Pick<Cloud, 'get'>, uid: string, otherUid: string) => {
  const contact = await cloud.get(contactPath(uid, otherUid));
  const flags = (contact?.protected ?? {}) as { blocked?: unknown; blockedMe?: unknown };
  return !!flags.blocked || !!flags.blockedMe;
};

/** For users with a profile and a confirmed address, who are not banned. */
export const forActive =
  (operation: Operation): Operation =>
  async (call, args) => {
    // Of the private record only what is needed: a client may fill it with any number of tokens.
    const own = (name: string) => call.cloud.realtime.get(`${privateUserNode(call.uid)}/${name}`);
    const [user, username, isConfirmed] = await Promise.all([
      getUser(call.cloud, call.uid),
      own('username'),
      own('protected/confirmedEmail'),
    ]);
    if (!checkIsActive(user) || !username || !isConfirmed) {
      throw new Refusal('permission-denied', ERROR_CODES.ZUND_NOT_ALLOWED);
    }
    return operation(call, args);
  };

/** The code that is shown after "#", of a user or a campaign. */
export const createPublicCode = ({ id }: Pick<Call, 'id'>) => {
  let code = '';
  while (code.length < 8)
    code += id()
      .replaceAll(/[^A-Za-z0-9]/g, '')
      .toUpperCase();
  return code.slice(0, 8);
};
