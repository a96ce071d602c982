import { useEffect, useRef, useState } from 'react';
import { knownError, unknownError } from '../../core/errors';
import { logger } from '../../core/logger';
import { useNavigation } from '../../core/navigation';
import { checkIfNetworkError } from '../../core/networkErrors';
import { persist } from '../../core/persist';
import { useTranslation } from '../../i18n';
import type { OpenPicture } from '../../platform/contracts';
import { pictureTools } from '../../platform/pictureTools';
import { imageQuestion } from '../../ui/images/openImageEditor';
import { Screen } from '../../ui/kit';
import { SpinnerModal } from '../../ui/modal';
import useNavigationCustomOptions, { useSaveHeader } from '../navigation/headerOptions';
import { type Crop, getCut } from './crop';
import { leadBack } from './leadBack';
import { PictureEditor } from './PictureEditor';

/** The editor may open when there is no network. */
void persist(pictureTools.load);

/** As large as any screen needs it, and as the picture can be looked into; phones' cameras give three times as much. */
const LONGEST_SIDE = 2400;
const QUALITY = 0.8;
/** Whoever draws the picture down does not mean to leave. */
const NO_SWIPE = { gestureEnabled: false };

/** Where `openImageEditor` leads. Opened by its address it has no picture, and leads back. */
export function ImageEditor() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [request, answer] = imageQuestion.useQuestion();
  const [picture, setPicture] = useState<OpenPicture>();
  const [isSaving, setIsSaving] = useState(false);
  const crop = useRef<Crop>(undefined);
  const isOpen = useRef(true);

  const leave = () => {
    if (isOpen.current) navigation.goBack();
  };
  useEffect(() => {
    isOpen.current = true;
    if (!request) return leadBack(leave);
    pictureTools.open(request.filePath, LONGEST_SIDE).then(setPicture, error => {
      logger.info('ImageEditor open', error);
      const reason = checkIfNetworkError(error) ? 'template.errors.network' : 'imageEditor.unreadable';
      if (isOpen.current) knownError(t(`client:${reason}`), 'ImageEditor open');
      leave();
    });
    return () => {
      isOpen.current = false;
    };
    // oxlint-disable-next-line react/exhaustive-deps -- the picture is opened once
  }, []);

  const save = async () => {
    if (!request || !picture || !crop.current) return;
    setIsSaving(true);
    try {
      const edited = await pictureTools.cut(picture, {
        ...getCut(crop.current, request.maxSize),
        quality: QUALITY,
      });
      if (!isOpen.current) return;
      answer(edited);
      leave();
    } catch (error) {
      unknownError(error, 'ImageEditor onSave');
      setIsSaving(false);
    }
  };
  useNavigationCustomOptions(NO_SWIPE);
  useSaveHeader({
    onSave: save,
    saving: isSaving,
    disabled: !picture,
    label: request?.isSent ? t('shared:common.send').toUpperCase() : undefined,
  });

  return (
    <Screen>
      {picture ? (
        <PictureEditor
          picture={picture}
          aspectRatio={request?.imageCropAspectRatio}
          hasCircleGuide={request?.hasCircleGuide}
          cropRef={crop}
        />
      ) : (
        <SpinnerModal />
      )}
    </Screen>
  );
}
