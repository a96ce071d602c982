import { reload } from 'firebase/auth';
import firebase from '../../core/cloud';
import buildConfig from '../../core/env';
import { catchInternalError, handleError, logError } from '../../core/errors';
import { Toast } from '../../core/toast';
import type { UserPrivate } from '../../data/app/records';
import { dbUsersPrivate } from '../../data/app/references';
import { REMOTE_OPTIONS } from '../../data/db/vocabulary';
import { t } from '../../i18n';
import { logout } from '../logout/logout';
import { continueSignUp, noteStanding } from './authGate';
import { getStanding } from './standing';
import { getUserActive, setUserActive } from './userActive';
import { compareVersions } from './versions';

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
    const standing = getStanding(latest);
    const isFirst = noteStanding(standing);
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
    noteStanding(undefined);
    stop();
  };
  return release;
};
