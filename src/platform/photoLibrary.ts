import type { PhotoLibrary } from './contracts';

/** Most starts of the app need no photos. */
const load = () => import('expo-media-library');

export const photoLibrary: PhotoLibrary = {
  hasPhotoLibraryPermission: async () => {
    const { requestPermissionsAsync } = await load();
    return (await requestPermissionsAsync(false, ['photo'])).granted;
  },
  getNewest: async count => {
    const { AssetField, MediaType, Query } = await load();
    const photos = await new Query()
      .eq(AssetField.MEDIA_TYPE, MediaType.IMAGE)
      .orderBy({ key: AssetField.CREATION_TIME, ascending: false })
      .limit(count)
      .exe();
    return Promise.all(photos.map(async photo => ({ uri: await photo.getUri() })));
  },
};
