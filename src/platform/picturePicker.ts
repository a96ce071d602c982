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
  hasCameraPermission: async () => (await requestCameraPermissionsAsync()).granted,
  takePicture: async () =>
    getPicture(await launchCameraAsync({ presentationStyle: UIImagePickerPresentationStyle.FULL_SCREEN })),
};
