import { useEffect } from 'react';
import { catchInternalError, internalError } from '../../core/errors';
import { getUserId } from '../../core/store';
import { useUserPrivate } from '../../data/app';
import { dbUsersPrivate } from '../../data/app/references';
import { navigate } from '../navigation/container';
import { compareVersions } from '../startup/versions';
import { NEWEST_VERSION } from './releases';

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

/** Opens the news page once for each account when there is newer news than it has seen. */
export const usePopWhatsNew = () => {
  const [record, { loading }] = useUserPrivate();
  const isDue = !loading && !!record && !!compareVersions(NEWEST_VERSION, record.lastWhatsNew2Ed ?? '0', '>');
  useEffect(() => {
    if (!isDue) return;
    updateWhatsNewVersion(NEWEST_VERSION)
      .then(() => navigate('SETTINGS_STACK', { screen: 'WHATS_NEW' }))
      .catch(catchInternalError('usePopWhatsNew'));
  }, [isDue]);
};
