import type { ImageSelection } from './openImageEditor';

export interface ImageSelectorPadProps {
  visible: boolean;
  /** Gets an empty selection when the user closes the pad. */
  onImageSelected: (selection: ImageSelection) => void;
}
