import type { PickedPicture, PicturePicker } from './contracts';

/** The picture's `uri` serves until the page closes. */
const pick = (capture?: string) =>
  new Promise<PickedPicture | undefined>(resolve => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = 'image/*';
    if (capture) input.setAttribute('capture', capture);
    input.addEventListener('cancel', () => resolve(undefined));
    input.addEventListener('change', () => {
      const file = input.files?.[0];
      resolve(file && { uri: URL.createObjectURL(file), fileName: file.name, mimeType: file.type });
    });
    input.click();
  });

export const picturePicker: PicturePicker = {
  hasCameraPermission: () => Promise.resolve(true),
  pickPicture: () => pick(),
  takePicture: () => pick('environment'),
};
