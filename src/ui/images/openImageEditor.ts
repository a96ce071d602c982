import type { ImageSelectorSource } from '../../core/clientConstants';
import { host } from '../../core/host';
import { createQuestion } from '../../core/question';
import type { EditorProps } from '../../core/sharedValues';
import { IMAGE_EDITOR_PROPS, IMAGE_SELECTED } from '../../core/syncData';
import type { PickedPicture } from '../../platform/contracts';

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

export const imageQuestion = createQuestion(IMAGE_EDITOR_PROPS, IMAGE_SELECTED);

/** Opens the editor's screen, and ends when the user has saved or left. */
export const openImageEditor = async (
  { image, from }: ImageSelection,
  props: EditorProps,
): Promise<EditedImage> => {
  if (!image) return { from };
  const request = { ...props, filePath: image.uri };
  return { image: await imageQuestion.ask(request, () => host.navigate('IMAGE_EDITOR')), from };
};
