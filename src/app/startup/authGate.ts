import { onAuthStateChanged, type User } from 'firebase/auth';
import { logEvent } from '../../core/analytics';
import firebase from '../../core/cloud';
import { isWeb } from '../../core/env';
import { catchInternalError, internalError } from '../../core/errors';
import { getUserId, setUserId } from '../../core/store';
import { device } from '../../platform/device';
import { logout, startAfresh } from '../logout/logout';
import { getNavigation } from '../navigation/container';
import { ROUTES } from '../navigation/routes';
import type { RouteState } from '../navigation/stateConversion';
import { SIGN_UP_STEPS, type Standing } from './standing';

export const getUserLanguageCode = () => device.getLocales()[0];

/** The service writes its own mails in this language. */
export const updateFirebaseAuthLanguageCode = () => {
  try {
    firebase.auth().languageCode = getUserLanguageCode() ?? null;
  } catch (error) {
    internalError(error, 'updateFirebaseAuthLanguageCode');
  }
};

/** Of the signed-in user, as the server said last. */
let standing: Standing | undefined;
/** Answers whether nothing was known before. */
export const noteStanding = (next: Standing | undefined) => {
  const isFirst = !standing;
  standing = next;
  return isFirst;
};

const isOpen = (name: string, state?: RouteState): boolean =>
  !!state?.routes.some(route => route.name === name || isOpen(name, route.state));

/** Leads a user whose account is incomplete to the next step of the sign-up. */
export const continueSignUp = () => {
  const navigation = getNavigation();
  const screen = standing && SIGN_UP_STEPS[standing];
  // After a reload the step is there before the server's answer, and the user may be choosing a picture above it.
  if (screen && !isOpen(screen, navigation?.getRootState()))
    navigation?.navigate(ROUTES.AUTH_STACK, { screen });
};

/** Reports the signed-in user's id, at once and at every change. */
export const followSignIn = (report: (userId: string | undefined) => void) => {
  let previous: User | null = null;
  return onAuthStateChanged(firebase.auth(), user => {
    const [formerId, userId] = [previous?.uid ?? getUserId(), user?.uid];
    const hasEntered = !!userId && userId !== previous?.uid;
    // In another tab, while this one slept: what it shows and holds is the former user's.
    if (hasEntered && previous && isWeb) return void startAfresh();
    previous = user;
    report(userId);
    if (hasEntered) {
      setUserId(userId);
      logEvent('LOGGED_IN');
    } else if (formerId && !userId) {
      // Signed out elsewhere: in another tab, by a new password, or while the app was closed. What the user has left on
      // this device must go all the same.
      logEvent('LOGGED_OUT');
      logout().catch(catchInternalError('useAuthListener signed out'));
    }
  });
};
