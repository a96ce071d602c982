import {
  FacebookAuthProvider,
  GoogleAuthProvider,
  signInWithCustomToken,
  signInWithEmailAndPassword,
} from 'firebase/auth';
import { logEvent } from '../../core/analytics';
import firebase from '../../core/cloud';
import sentry from '../../core/monitoring';
import type { TellAtField } from '../../core/serverErrors';
import { handleAuthErrors } from './authErrors';
import { createCancellation } from './kits/cancellation';
import { APPLE, reauthenticateWithProvider, signInWithProvider } from './providers';

// Each way in gives nothing when the user is signed in, and else the failure, which the user has been told of.

const addBreadcrumb = (message: string) => sentry.addBreadcrumb({ category: 'auth', message });

export const loginWithEmailPassword = async (email: string, password: string, tellAtField?: TellAtField) => {
  addBreadcrumb('Login E-Mail');
  try {
    await signInWithEmailAndPassword(firebase.auth(), email, password);
    logEvent('LOGGED_IN', { type: 'email' });
    return undefined;
  } catch (error) {
    return handleAuthErrors(error, 'loginWithEmailPassword', email, tellAtField);
  }
};

/**
 * With a token that the server has made; a failure reaches the caller.
 * @public
 */
export const loginWithAuthToken = (token: string) => signInWithCustomToken(firebase.auth(), token);

const createLogin = (providerId: string, name: string, context: string) => async () => {
  addBreadcrumb(`Login ${name}`);
  try {
    // Else the sign-in form would wait for ever.
    if (!(await signInWithProvider(providerId))) return createCancellation();
    logEvent('LOGGED_IN', { type: name.toLowerCase() });
    return undefined;
  } catch (error) {
    return handleAuthErrors(error, context);
  }
};

export const loginWithGoogle = createLogin(GoogleAuthProvider.PROVIDER_ID, 'Google', 'loginWithGoogle');
export const loginWithFacebook = createLogin(
  FacebookAuthProvider.PROVIDER_ID,
  'Facebook',
  'loginWithFacebook',
);
export const loginWithApple = createLogin(APPLE, 'Apple', 'onLoginWithApple');

/** Before a change that asks for a fresh sign-in. True when it is done, nothing for who has only a password. */
export const socialReauthenticate = async () => {
  addBreadcrumb('Social Reauthenticate');
  try {
    const user = firebase.auth().currentUser;
    if (!user || !(await reauthenticateWithProvider(user))) return undefined;
    logEvent('SOCIAL_REAUTHENTICATED');
    return true;
  } catch (error) {
    return handleAuthErrors(error, 'socialReauthenticate');
  }
};
