import { loadSharedCode } from '../../platform/sharedCode';

export const loadSignedIn = () => loadSharedCode().then(() => import('./signedInParts'));

/** What the first screen of a signed-in user is drawn from. */
export const prepareSignedIn = async () => {
  const { deviceDb, syncDb } = await loadSignedIn();
  await Promise.all([deviceDb.db.getInstance(), syncDb.db.getInstance()]);
};

/** After a sign-in all comes from the cloud, and each question to it takes long on a phone: some can be asked before. */
export const prepareSignIn = async () => {
  await prepareSignedIn();
  const { getDatabase, getPlainFirestore } = await loadSignedIn();
  getDatabase(); // connects at once
  await getPlainFirestore();
};
