import { randomUUID } from 'node:crypto';
import type { Storage } from 'firebase-admin/storage';
import type { Cloud } from '../../operations/cloud';

type Bucket = ReturnType<Storage['bucket']>;

/** Whoever has the token may download the file: it stands in the links that the app makes. */
export const createFiles = (bucket: Bucket): Cloud['files'] => {
  const save: Cloud['files']['save'] = async (path, contentType, bytes) => {
    const token = randomUUID();
    await bucket.file(path).save(Buffer.from(bytes), {
      resumable: false,
      validation: 'md5',
      contentType,
      metadata: {
        cacheControl: 'private, max-age=3600',
        metadata: { firebaseStorageDownloadTokens: token },
      },
    });
    return token;
  };
  return {
    save,
    copy: async (from, to) => {
      const file = bucket.file(from);
      if (!(await file.exists())[0]) return undefined;
      const [[{ contentType }], [bytes]] = await Promise.all([file.getMetadata(), file.download()]);
      return save(to, contentType ?? 'application/octet-stream', bytes);
    },
    remove: async path => {
      await bucket.file(path).delete({ ignoreNotFound: true });
    },
    removeAll: folder => bucket.deleteFiles({ prefix: `${folder}/`, force: true }),
    link: (path, token) =>
      `https://firebasestorage.googleapis.com/v0/b/${bucket.name}/o/${encodeURIComponent(path)}?alt=media&token=${token}`,
  };
};
