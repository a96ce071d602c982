import type { AccountChanges, Cloud } from '../../operations/cloud';
import type { AccountRecord } from '../../store/accounts';
import { type Desk, withIdentity } from './desk';
import { withEmail, writeMail } from './mailCodes';

/** Accounts as server operations see them. */
export const operationAccounts = ({ accounts, ...desk }: Desk): Cloud['accounts'] => ({
  get: async uid => {
    const account = accounts.get(uid);
    if (!account) return undefined;
    const { email, emailVerified, phoneNumber, disabled } = account;
    return { uid, email, emailVerified, phoneNumber, disabled };
  },
  update: async (uid, changes) => {
    const account = accounts.get(uid);
    if (!account) throw new Error('There is no such account');
    accounts.save(apply(account, changes));
  },
  remove: async uid => {
    const { email, phoneNumber } = accounts.get(uid) ?? {};
    desk.codes.removeOf(
      uid,
      [email, phoneNumber].filter(target => target !== undefined),
    );
    accounts.remove(uid);
  },
  verificationLink: async email => {
    const account = accounts.byEmail(email.toLowerCase());
    if (!account?.email) throw new Error('No account has this address');
    return writeMail({ accounts, ...desk }, 'VERIFY_EMAIL', { uid: account.uid, target: account.email }).link;
  },
});

/** Null takes a value away; what is not named stays. */
const apply = (before: AccountRecord, { email, displayName, phoneNumber, disabled }: AccountChanges) => {
  const account =
    email && email !== before.email ? withEmail(before, email.toLowerCase(), false) : { ...before };
  if (displayName !== undefined) account.displayName = displayName ?? undefined;
  if (disabled !== undefined) account.disabled = disabled;
  if (phoneNumber === null) {
    account.phoneNumber = undefined;
    account.identities = account.identities.filter(({ providerId }) => providerId !== 'phone');
  } else if (phoneNumber !== undefined) {
    account.phoneNumber = phoneNumber;
    account.identities = withIdentity(account, { providerId: 'phone', rawId: phoneNumber, phoneNumber });
  }
  return account;
};
