import type { PhotoLibrary } from './contracts';

export const photoLibrary: PhotoLibrary = {
  hasPhotoLibraryPermission: () => Promise.resolve(false),
  getNewest: () => Promise.resolve([]),
};
