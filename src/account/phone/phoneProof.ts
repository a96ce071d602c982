import {
  type ApplicationVerifier,
  linkWithCredential,
  PhoneAuthProvider,
  reload,
  updatePhoneNumber,
} from 'firebase/auth';
import firebase from '../../core/cloud';
import { proveNoRobot } from './robotCheck';

const createVerifier = (proof: string): ApplicationVerifier & { _reset: () => void } => ({
  type: 'recaptcha',
  verify: async () => proof,
  _reset: () => undefined,
});

/** Sends a text message with a code. Gives what belongs to the code, or nothing when the user has given up before. */
export const sendPhoneCode = async (number: string) => {
  const proof = await proveNoRobot();
  return proof && new PhoneAuthProvider(firebase.auth()).verifyPhoneNumber(number, createVerifier(proof));
};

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
