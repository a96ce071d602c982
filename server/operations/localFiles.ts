import type { FileStore } from '../store/files';
import type { Cloud } from './cloud';

/** Stored files as server operations see them. The port is known once the server listens. */
export const operationFiles = (files: FileStore, bucket: string, port: () => number): Cloud['files'] => ({
  save: async (path, contentType, bytes) => files.save(path, contentType, bytes).token,
  copy: async (from, to) => {
    const file = files.find(from);
    const bytes = files.read(from);
    return file && bytes && files.save(to, file.contentType, bytes).token;
  },
  remove: async path => files.remove(path),
  removeAll: async folder => {
    for (const path of files.below(folder)) files.remove(path);
  },
  // The app puts the way by which it reached the server in the place of this one, which may change any day.
  link: (path, token) =>
    `http://localhost:${port()}/v0/b/${bucket}/o/${encodeURIComponent(path)}?alt=media&token=${token}`,
});
