import { browserPopupRedirectResolver, reauthenticateWithPopup, signInWithPopup } from 'firebase/auth';
import firebase from '../../core/cloud';
import type { ProviderWindow } from './providerWindow';

export const providerWindow: ProviderWindow | undefined = {
  signIn: provider => signInWithPopup(firebase.auth(), provider, browserPopupRedirectResolver),
  reauthenticate: (user, provider) => reauthenticateWithPopup(user, provider, browserPopupRedirectResolver),
};
