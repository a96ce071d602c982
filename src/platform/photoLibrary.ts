import { Platform } from 'react-native';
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
    // iOS shows and opens a photo by its id. For a file it would first fetch all of it from the cloud, where most photos lie
    // when the phone has little room, and fail without a network.
    return Promise.all(
      photos.map(async photo => ({ uri: Platform.OS === 'ios' ? photo.id : await photo.getUri() })),
    );
  },
};
