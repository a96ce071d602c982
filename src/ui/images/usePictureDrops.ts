import { useEffect, useRef, useState } from 'react';
import type { View } from 'react-native';
import { IMAGE_SELECTOR_SOURCES } from '../../core/clientConstants';
import { Toast } from '../../core/toast';
import { useTranslation } from '../../i18n';
import type { DroppedFile } from '../../platform/contracts';
import { pictureDrops } from '../../platform/pictureDrops';
import { useLatest } from '../form/fieldHooks';
import type { ImageSelection } from './openImageEditor';

/**
 * Lets people drop a picture on a view, or paste one while the keyboard is in it or nowhere. Gives the view's `ref`, and
 * whether a file hovers over it.
 */
export const usePictureDrops = (onImage: (selection: ImageSelection) => void, isEnabled = true) => {
  const { t } = useTranslation();
  const ref = useRef<View>(null);
  const [isOver, setIsOver] = useState(false);
  const latest = useLatest((files: DroppedFile[]) => {
    const [image] = files;
    if (files.length > 1) Toast.error(t('client:fileDropZone.oneAtATime'));
    else if (!image?.isPicture) Toast.error(t('client:fileDropZone.onlyImages'));
    else onImage({ image, from: IMAGE_SELECTOR_SOURCES.WEB_FILE_DROP_ZONE });
  });

  useEffect(() => {
    if (!isEnabled || !ref.current) return undefined;
    const end = pictureDrops.listen(ref.current, {
      onOver: setIsOver,
      onFiles: files => latest.current(files),
    });
    return () => {
      end();
      setIsOver(false);
    };
  }, [isEnabled, latest]);

  return { ref, isOver };
};
