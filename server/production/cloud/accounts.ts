import type { Auth, UserRecord } from 'firebase-admin/auth';
import type { Account, Cloud } from '../../operations/cloud';

/** No account can have what is no id and no address. */
const MISSING = new Set<unknown>(['auth/user-not-found', 'auth/invalid-uid', 'auth/invalid-email']);

export const findAccount = async <Found>(asked: Promise<Found>) => {
  try {
    return await asked;
  } catch (error) {
    if (MISSING.has((error as { code?: unknown }).code)) return undefined;
    throw error;
  }
};

export const toAccount = ({ uid, email, emailVerified, phoneNumber, disabled }: UserRecord): Account => ({
  uid,
  email,
  emailVerified,
  phoneNumber,
  disabled,
});

export const createAccounts = (auth: Auth): Cloud['accounts'] => ({
  get: async uid => {
    const found = await findAccount(auth.getUser(uid));
    return found && toAccount(found);
  },
  update: async (uid, changes) => {
    await auth.updateUser(uid, { ...changes, ...(changes.email && { emailVerified: false }) });
  },
  remove: uid => auth.deleteUser(uid),
  verificationLink: email => auth.generateEmailVerificationLink(email),
});
