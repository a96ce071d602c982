import { Asset } from 'expo-asset';
import once from 'lodash/once';
import { Image } from 'react-native';
import offlineDrawing from '../../../common/assets/images/empty/offline.png';
import { isWeb } from '../../core/env';
import { persist } from '../../core/persist';

export { offlineDrawing };

/** A browser can't fetch it any more when it is needed. */
export const keepOfflineDrawing = once(() => {
  if (isWeb) void persist(() => Image.prefetch(Asset.fromModule(offlineDrawing).uri));
});
