import { Asset } from 'expo-asset';
import noop from 'lodash/noop';
import once from 'lodash/once';
import { Image } from 'react-native';
import offlineDrawing from '../../../common/assets/images/empty/offline.png';
import { isWeb } from '../../core/env';

export { offlineDrawing };

/** A browser can't fetch it any more when it is needed. */
export const keepOfflineDrawing = once(() => {
  if (isWeb) Image.prefetch(Asset.fromModule(offlineDrawing).uri).catch(noop);
});
