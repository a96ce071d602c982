import { EmailAuthProvider, linkWithCredential } from 'firebase/auth';
import firebase from '../../core/cloud';
import { socialReauthenticate } from '../auth/signIn';

/** For an account that came with Google, Facebook or Apple: from now on its address and this password open it too. */
export const createPassword = async (password: string) => {
  const user = firebase.auth().currentUser;
  if (!user?.email) throw new Error('The account has no e-mail address');
  const credential = EmailAuthProvider.credential(user.email, password);
  // It has reported its own failure; whether the service insists on a fresh sign-in shows at the link.
  await socialReauthenticate();
  await linkWithCredential(user, credential);
};
