import firebase from '.';

/** Asks the file storage for the link of what lies at the path; the storage's client comes with the first question. */
export const askForDownloadLink = async (path: string) => {
  const [storage, { getDownloadURL, ref }] = await Promise.all([
    firebase.storage(),
    import('firebase/storage'),
  ]);
  return getDownloadURL(ref(storage, path));
};
