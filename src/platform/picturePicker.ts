import {
  type ImagePickerResult,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  UIImagePickerPresentationStyle,
} from 'expo-image-picker';
import type { PickedPicture, PicturePicker } from './contracts';

const getPicture = ({ assets }: ImagePickerResult): PickedPicture | undefined => {
  const [asset] = assets ?? [];
  return asset && { ...asset, fileName: asset.fileName ?? undefined };
};

export const picturePicker: PicturePicker = {
  pickPicture: async () => getPicture(await launchImageLibraryAsync()),
  takePicture: async () => {
    const { granted } = await requestCameraPermissionsAsync();
    if (!granted) return undefined;
    return getPicture(
      await launchCameraAsync({ presentationStyle: UIImagePickerPresentationStyle.FULL_SCREEN }),
    );
  },
};
