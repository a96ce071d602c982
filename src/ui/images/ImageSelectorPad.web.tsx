/*
 * Lets a browser's user choose a file, drop or paste a picture, or take one with the camera, and
 * hands it to `onImageSelected` together with its source. `Sources` holds these ways and swaps
 * them for `WebCamera` while filming; the pad around it answers a dismissal with an empty
 * selection. What is offered depends on whether the main pointer is a finger.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import photosDrawing from '../../../common/assets/images/empty/photos.png';
import { IMAGE_SELECTOR_SOURCES, type ImageSelectorSource } from '../../core/clientConstants';
import { catchUnknownError } from '../../core/errors';
import { useTranslation } from '../../i18n';
import type { PickedPicture } from '../../platform/contracts';
import { picturePicker } from '../../platform/picturePicker';
import { Button } from '../kit/Button';
import { Image } from '../kit/Image';
import { Text } from '../kit/Text';
import { View } from '../kit/View';
import { Handle, PadContainer } from '../modal/PadContainer';
import { useTheme } from '../theme/ThemeProvider';
import { PadHeader } from './PadHeader';
import type { ImageSelectorPadProps } from './padProps';
import { usePictureDrops } from './usePictureDrops';
import { WebCamera } from './WebCamera';

/** On phones and tablets nothing is dropped, and the browser opens the device's own camera. */
const isTouched = () => matchMedia('(pointer: coarse)').matches;
/**
 * Browsers offer `mediaDevices` only in secure contexts, so on a page served without encryption a
 * desktop gets no camera button.
 */
const hasCamera = () => isTouched() || 'mediaDevices' in navigator;

type Select = ImageSelectorPadProps['onImageSelected'];

function Sources({ onImageSelected }: { onImageSelected: Select }) {
  const { t } = useTranslation();
  const theme = useTheme();
  const [isFilming, setIsFilming] = useState(false);
  // Drops and pasted pictures arrive as whole selections and therefore do not go through `pick`.
  const { ref, isOver } = usePictureDrops(onImageSelected);

  // Without a picture nothing is selected and the pad stays. `from` matters later: if the editor
  // is left without a result, `ImageSelector` ends the request for `WEB_FILE_PICKER`, but shows
  // the pad again for `CAMERA_ROLL`.
  const pick = (from: ImageSelectorSource, ask: () => Promise<PickedPicture | undefined>) => () =>
    void ask()
      .then(image => image && onImageSelected({ image, from }))
      .catch(catchUnknownError('ImageSelectorPad'));
  const takePicture = pick(IMAGE_SELECTOR_SOURCES.CAMERA_ROLL, picturePicker.takePicture);

  // The camera takes the place of all other sources until it is closed. This return has to stay
  // below the hooks, which React needs in the same order at each render.
  if (isFilming) {
    return (
      <WebCamera
        onPicture={image => onImageSelected({ image, from: IMAGE_SELECTOR_SOURCES.CAMERA_ROLL })}
        onClose={() => setIsFilming(false)}
      />
    );
  }
  return (
    <View flex ref={ref} style={layout.sources}>
      <View
        flex
        center
        style={[
          !isTouched() && layout.drop,
          { borderColor: isOver ? theme.colorPrimary500 : theme.colorBasicTransparent500 },
          isOver && { backgroundColor: theme.colorPrimaryTransparent100 },
        ]}
      >
        <Image source={photosDrawing} size={96} resizeMode="contain" accessible={false} alt="" />
        {!isTouched() && (
          <Text category="p2" appearance="hint" textAlign="center">
            {t('client:imageSelector.dropOrPaste')}
          </Text>
        )}
      </View>
      <Button
        icon="folder-outline"
        onPress={pick(IMAGE_SELECTOR_SOURCES.WEB_FILE_PICKER, picturePicker.pickPicture)}
      >
        {t(`client:imageSelector.${isTouched() ? 'viewLibrary' : 'chooseFile'}`)}
      </Button>
      {hasCamera() && (
        <Button
          icon="camera-outline"
          appearance="outline"
          onPress={isTouched() ? takePicture : () => setIsFilming(true)}
        >
          {t('client:imageSelector.takePicture')}
        </Button>
      )}
    </View>
  );
}

/** A browser's pad: it sees no photos of the device, but takes files, drops, pasted pictures and the camera's. */
export function ImageSelectorPad({ visible, onImageSelected }: ImageSelectorPadProps) {
  const { t } = useTranslation();
  return (
    <PadContainer
      visible={visible}
      onDismiss={() => onImageSelected({})}
      accessibilityLabel={t('client:imageSelector.photosCamera')}
    >
      <Handle />
      <View style={layout.body}>
        <PadHeader />
        <Sources onImageSelected={onImageSelected} />
      </View>
    </PadContainer>
  );
}

/**
 * Only `drop` has a border width, so on touch devices, which go without it, the border colour set
 * in `Sources` shows nothing.
 */
const layout = StyleSheet.create({
  body: { height: 400, flexGrow: 1 },
  sources: { gap: 12, padding: 16, paddingTop: 0 },
  drop: { gap: 8, padding: 12, borderWidth: 2, borderStyle: 'dashed', borderRadius: 12 },
});
