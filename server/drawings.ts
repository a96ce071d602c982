import { readFileSync } from 'node:fs';
import type { FileStore } from './store/files';

const NAMES = ['viruva', 'zacharias', 'rick', 'tavern'];

/** The pictures that operations copy for each new user. In a real project they lie in the file storage for good. */
export const DRAWINGS = NAMES.map(name => ({
  path: `tutorial/${name}.png`,
  file: `common/assets/images/tutorial/${name}.png`,
}));

export const storeDrawings = (files: FileStore) => {
  for (const { path, file } of DRAWINGS) {
    if (!files.find(path)) files.save(path, 'image/png', readFileSync(file));
  }
};
