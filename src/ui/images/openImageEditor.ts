import type { ImageSelectorSource } from '../../core/clientConstants';
import { host } from '../../core/host';
import {
  clearSyncData,
  IMAGE_EDITOR_PROPS,
  IMAGE_SELECTED,
  setSyncData,
  syncDataListenerOnce,
} from '../../core/syncData';
import type { PickedPicture } from '../../platform/contracts';
import type { EditorProps } from './presets';

/** What was picked, before it is edited; without a picture when the user gave up. */
export interface ImageSelection {
  image?: PickedPicture;
  from?: ImageSelectorSource;
}

export interface EditedImage {
  /** A JPEG as data URL; absent when the user gave up. */
  image?: string;
  from?: ImageSelectorSource;
}

/** What the editor's screen finds under IMAGE_EDITOR_PROPS while there is something to edit. */
export interface EditorRequest extends EditorProps {
  filePath: string;
}

/** Opens the editor's screen, and ends when the user has saved or left. */
export const openImageEditor = ({ image, from }: ImageSelection, props: EditorProps) =>
  new Promise<EditedImage>(resolve => {
    if (!image) return resolve({ from });
    const request: EditorRequest = { ...props, filePath: image.uri };
    setSyncData(IMAGE_EDITOR_PROPS, request);
    // The screen clears the key when it is left.
    syncDataListenerOnce<string>(IMAGE_SELECTED, edited => {
      clearSyncData(IMAGE_EDITOR_PROPS);
      clearSyncData(IMAGE_SELECTED);
      resolve({ image: edited, from });
    });
    if (!host.navigate('IMAGE_EDITOR')) clearSyncData(IMAGE_SELECTED);
  });
