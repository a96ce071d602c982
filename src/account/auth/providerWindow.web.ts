/*
 * Meets the same contract in a browser with Firebase's popups. A popup that is closed or blocked
 * rejects, so the caller gets an error and never false.
 */
import { browserPopupRedirectResolver, reauthenticateWithPopup, signInWithPopup } from 'firebase/auth';
import firebase from '../../core/cloud';
import type { ProviderWindow } from './providerWindow';

export const providerWindow: ProviderWindow = {
  signIn: async provider => {
    await signInWithPopup(firebase.auth(), provider, browserPopupRedirectResolver);
    return true;
  },
  reauthenticate: async (user, provider) => {
    await reauthenticateWithPopup(user, provider, browserPopupRedirectResolver);
    return true;
  },
  checkHasPlayServices: async () => true,
  checkAppleSignIn: async () => true,
};
