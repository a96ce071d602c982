import {
  type ApplicationVerifier,
  linkWithCredential,
  PhoneAuthProvider,
  reload,
  updatePhoneNumber,
} from 'firebase/auth';
import firebase from '../../core/cloud';

/** Browsers prove by a puzzle that no robot asks for the code; an app has none to show. */
const APP: ApplicationVerifier & { _reset: () => void } = {
  type: 'recaptcha',
  verify: async () => 'app',
  _reset: () => undefined,
};

/** Sends a text message with a code. Gives what belongs to the code. */
export const sendPhoneCode = (number: string) =>
  new PhoneAuthProvider(firebase.auth()).verifyPhoneNumber(number, APP);

/**
 * Adds the number to the account. One that is there already is not added again: the service would refuse it, and what
 * failed the last time was only what comes after.
 */
export const provePhoneNumber = async (number: string, verificationId: string, code: string) => {
  const user = firebase.auth().currentUser;
  if (!user) throw new Error('Nobody is signed in');
  // The server drops a number that it refuses.
  await reload(user);
  if (user.phoneNumber === number) return;
  const credential = PhoneAuthProvider.credential(verificationId, code);
  if (user.phoneNumber) await updatePhoneNumber(user, credential);
  else await linkWithCredential(user, credential);
};
