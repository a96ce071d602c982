import { type User, updateEmail, updateProfile } from 'firebase/auth';
import { logEvent } from '../../core/analytics';
import { callableUserInitialSetup } from '../../core/callables';
import buildConfig from '../../core/env';
import { getErrorCode } from '../../core/networkErrors';
import { getUserLocale } from '../../i18n';
import { sendVerificationMail } from './sendVerificationMail';
import { socialReauthenticate } from './signIn';

export interface SetUpValues {
  name?: string;
  username?: string;
  /** A new picture as data URL, null once it was removed again. */
  avatarUrl?: string | null;
  email?: string;
  terms?: boolean;
}

/** Whether the address came with the sign-in. One that was given in the set-up can still be corrected there. */
export const checkHasOwnEmail = (user: User | null) =>
  !!user?.email && (user.emailVerified || user.providerData.some(({ email }) => email === user.email));

/** The service takes an address only within minutes of a sign-in, and who looks for a picture first may need longer. */
const addEmail = async (user: User, email: string) => {
  try {
    await updateEmail(user, email);
  } catch (error) {
    if (getErrorCode(error) !== 'auth/requires-recent-login') throw error;
    await socialReauthenticate();
    await updateEmail(user, email);
  }
};

/** Makes the profile of a new account. Gives true when a mail is on its way that the user must answer first. */
export const setUpAccount = async (user: User, values: SetUpValues) => {
  const { emailVerified } = user;
  await updateProfile(user, { displayName: values.name });
  if (!emailVerified && values.email && values.email !== user.email) await addEmail(user, values.email);
  await callableUserInitialSetup({
    ...values,
    version: buildConfig.VERSION,
    locale: getUserLocale(),
  });
  logEvent('SIGNED_UP', { type: user.providerId });
  if (emailVerified) return false;
  await sendVerificationMail(user);
  logEvent('VERIFY_EMAIL_PENDING');
  return true;
};
