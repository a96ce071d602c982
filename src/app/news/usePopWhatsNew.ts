import { useEffect } from 'react';
import { catchInternalError, internalError } from '../../core/errors';
import { openKeptInvitation } from '../../core/invitation';
import { getUserId } from '../../core/store';
import { SECOND } from '../../core/time';
import { wait } from '../../core/wait';
import { useUserPrivate } from '../../data/app';
import { dbUsersPrivate } from '../../data/app/references';
import { useLatest } from '../../ui/form/fieldHooks';
import { navigate } from '../navigation/container';
import { compareVersions } from '../startup/versions';
import { NEWEST_VERSION } from './releases';

/** Without a network the write ends only when there is one again. */
const PATIENCE = 3 * SECOND;

/** A failed write must not keep the page from opening: it opens once more at the next start. */
export const updateWhatsNewVersion = async (version: string) => {
  const me = getUserId();
  if (!me) return;
  try {
    await dbUsersPrivate.child(me).child('lastWhatsNew2Ed').set(version);
  } catch (error) {
    internalError(error, 'updateWhatsNewVersion');
  }
};

const popWhatsNew = async (isFirst: boolean) => {
  // Who comes for an invitation is shown that one, and may have answered it before the account's data were there. Still
  // unseen, the news opens at the next start.
  if (await openKeptInvitation()) return;
  await Promise.race([updateWhatsNewVersion(NEWEST_VERSION), wait(PATIENCE)]);
  navigate('SETTINGS_STACK', { screen: 'WHATS_NEW', params: isFirst ? { isFirst } : undefined });
};

/** Opens the news page once for each account when there is newer news than it has seen. */
export const usePopWhatsNew = () => {
  const [record, { loading }] = useUserPrivate();
  const isDue = !loading && !!record && !!compareVersions(NEWEST_VERSION, record.lastWhatsNew2Ed ?? '0', '>');
  const isFirst = useLatest(!record?.lastWhatsNew2Ed);
  useEffect(() => {
    if (isDue) popWhatsNew(isFirst.current).catch(catchInternalError('usePopWhatsNew'));
  }, [isDue, isFirst]);
};
