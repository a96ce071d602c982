import type { EditorProps } from '../../core/sharedValues';
import type { EditedImage } from './openImageEditor';

export interface ImageSelectorOptions {
  editorProps: EditorProps;
}
type Receiver = (options: ImageSelectorOptions) => Promise<EditedImage>;

let receiver: Receiver | undefined;

/** For the one root that draws the selector; the returned function ends it. */
export const receiveImageRequests = (root: Receiver) => {
  receiver = root;
  return () => {
    if (receiver === root) receiver = undefined;
  };
};

/** Lets the user pick a picture and edit it. Gives no `image` when they give up, and nothing before the app has been drawn. */
export const openImageSelector = async (options: ImageSelectorOptions) => receiver?.(options);
