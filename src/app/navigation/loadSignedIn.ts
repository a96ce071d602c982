import { loadSharedCode } from '../../platform/sharedCode';

export const loadSignedIn = () => loadSharedCode().then(() => import('./signedInParts'));

/** For who will be signed in soon. */
export const prepareSignedIn = async () => {
  const { deviceDb } = await loadSignedIn();
  await deviceDb.db.getInstance();
};
