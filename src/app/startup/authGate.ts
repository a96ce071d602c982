import { onAuthStateChanged, reload, type User } from 'firebase/auth';
import { logEvent } from '../../core/analytics';
import firebase from '../../core/cloud';
import buildConfig from '../../core/env';
import { catchInternalError, handleError, internalError, logError } from '../../core/errors';
import { getUserId, setUserId } from '../../core/store';
import { Toast } from '../../core/toast';
import type { UserPrivate } from '../../data/app/records';
import { dbUsersPrivate } from '../../data/app/references';
import { REMOTE_OPTIONS } from '../../data/db/vocabulary';
import { t } from '../../i18n';
import { device } from '../../platform/device';
import { logout } from '../logout/logout';
import { getNavigation } from '../navigation/container';
import { ROUTES } from '../navigation/routes';
import type { RouteState } from '../navigation/stateConversion';
import { getStanding, SIGN_UP_STEPS, type Standing } from './standing';
import { getUserActive, setUserActive } from './userActive';
import { compareVersions } from './versions';

export const getUserLanguageCode = () => device.getLocales()[0];

/** The service writes its own mails in this language. */
export const updateFirebaseAuthLanguageCode = () => {
  try {
    firebase.auth().languageCode = getUserLanguageCode() ?? null;
  } catch (error) {
    internalError(error, 'updateFirebaseAuthLanguageCode');
  }
};

/** Remembers the newest version that the user has run. */
export const updateUserLastVersion = async (userId?: string, record?: UserPrivate) => {
  if (!userId || typeof record?.version !== 'string') return;
  if (!compareVersions(buildConfig.VERSION, record.version, '>')) return;
  await dbUsersPrivate
    .child(userId)
    .child('version')
    .set(buildConfig.VERSION)
    .catch(catchInternalError('updateUserLastVersion'));
};

/** Of the signed-in user, as the server said last. */
let standing: Standing | undefined;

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

const forceLogout = async (reason: string, tell: (reason: string) => void = Toast.error) => {
  await logout().catch(catchInternalError('useAuthListener dbUsersPrivate forced logout'));
  setUserActive(false);
  tell(reason);
};

/** A missing record alone decides nothing. The service's client signs out by itself whose account is gone. */
const checkIsDeleted = async () => {
  const user = firebase.auth().currentUser;
  if (user) await reload(user).catch((error: unknown) => logError(error, 'useAuthListener reload'));
  return !firebase.auth().currentUser;
};

/** Keeps `userActive` in step with the private record, and signs out who is banned or has lost their access. */
export const followRecord = (userId: string) => {
  let latest: UserPrivate | undefined;
  const settle = () => {
    const isFirst = !standing;
    standing = getStanding(latest);
    if (standing === 'banned') void forceLogout(t('client:user.statusPill.banned'));
    else if (!firebase.auth().currentUser) void forceLogout(t('client:template.errors.access'));
    else {
      setUserActive(standing === 'active');
      // Later steps lead on by themselves.
      if (isFirst) continueSignUp();
      if (isFirst) void updateUserLastVersion(userId, latest);
    }
  };
  const leaveOrSettle = async () => {
    // The same words as where the account was deleted, which may be here.
    if (await checkIsDeleted()) await forceLogout(t('client:settings.deleteAccount.deleted'), Toast.success);
    else settle();
  };
  const stop = dbUsersPrivate.child(userId).onSnapshot(
    REMOTE_OPTIONS,
    record => {
      latest = record;
      if (record || !getUserActive()) settle();
      else void leaveOrSettle();
    },
    error => {
      release();
      handleError(error);
      logout().catch(catchInternalError('useAuthListener dbUsersPrivate error'));
    },
  );
  const release = () => {
    standing = undefined;
    stop();
  };
  return release;
};
