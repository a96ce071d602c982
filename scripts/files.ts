import { readdirSync } from 'node:fs';
import { join } from 'node:path';

/** Every file below a folder, sorted, as paths that begin with the folder. Nothing when there is no such folder. */
export const listFiles = (folder: string): string[] => {
  try {
    return readdirSync(folder, { recursive: true, withFileTypes: true })
      .filter(entry => entry.isFile())
      .map(entry => join(entry.parentPath, entry.name))
      .toSorted();
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return [];
    throw error;
  }
};
