import { EmailAuthProvider } from 'firebase/auth';
import firebase from '../../core/cloud';

/** False for who signs in only through Google, Facebook or Apple. */
export const userHasPassword = () =>
  !!firebase
    .auth()
    .currentUser?.providerData.some(({ providerId }) => providerId === EmailAuthProvider.PROVIDER_ID);
