import { useEffect, useRef, useState } from 'react';
import { IMAGE_SELECTOR_SOURCES } from '../../core/clientConstants';
import { catchUnknownError } from '../../core/errors';
import { WhiteGround } from '../../platform/WhiteGround';
import { ImageSelectorPad } from './ImageSelectorPad';
import { type EditedImage, type ImageSelection, openImageEditor } from './openImageEditor';
import { type ImageSelectorOptions, receiveImageRequests } from './openImageSelector';

/** Draws what `openImageSelector` asks for; mounted once, as long as the app shows. */
export function ImageSelector() {
  const [isVisible, setIsVisible] = useState(false);
  const select = useRef<(selection: ImageSelection) => Promise<void>>(undefined);

  useEffect(() => {
    const start = ({ editorProps }: ImageSelectorOptions) =>
      new Promise<EditedImage>(resolve => {
        // Whoever asked before and was not answered yet gets no picture.
        void select.current?.({});
        select.current = async selection => {
          setIsVisible(false);
          const { from } = selection;
          const edited: EditedImage = selection.image
            ? await openImageEditor(selection, editorProps)
            : { from };
          // Who leaves the editor may want another picture. The browser's own dialog is opened anew by its button.
          const isOver = edited.image || !selection.image || from === IMAGE_SELECTOR_SOURCES.WEB_FILE_PICKER;
          if (isOver) resolve(edited);
          else setIsVisible(true);
        };
        setIsVisible(true);
      });
    return receiveImageRequests(start);
  }, []);

  const handle = (selection: ImageSelection) =>
    void select.current?.(selection).catch(catchUnknownError('ImageSelector'));
  return (
    <>
      <ImageSelectorPad visible={isVisible} onImageSelected={handle} />
      <WhiteGround />
    </>
  );
}
