/*
 * Keeps one crop in state and shows it on a stage with a row of tools below. The gestures of
 * `CropStage` and the tools both replace that crop as a whole. Each crop that is drawn is also put
 * into `cropRef`, from where `ImageEditor` takes it when the user saves.
 */
import { type RefObject, useLayoutEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { type TextName, useTranslation } from '../../i18n';
import type { OpenPicture } from '../../platform/contracts';
import { Button, View } from '../../ui/kit';
import { CropStage } from './CropStage';
import { type Crop, startCrop, turnCrop, zoomCrop } from './crop';

interface Props {
  picture: OpenPicture;
  aspectRatio?: number;
  hasCircleGuide?: boolean;
  /** Always what the user sees, for the header's button: the header must not be drawn anew at each movement. */
  cropRef: RefObject<Crop | undefined>;
}

const ZOOM = 1.25;

export function PictureEditor({ picture, aspectRatio, hasCircleGuide, cropRef }: Props) {
  const { t } = useTranslation();
  // Made once, on mounting: another `picture` or `aspectRatio` given later leaves the crop as it
  // is until reset is pressed.
  const [crop, setCrop] = useState(() => startCrop(picture, aspectRatio));
  // A layout effect runs in the same commit that shows the crop, so a press on save finds the one
  // on the screen.
  useLayoutEffect(() => {
    cropRef.current = crop;
  }, [crop, cropRef]);

  // `change` is given to `setCrop` as an updater, so quick presses add up: zooming in twice
  // divides the kept width by 1.5625, within the limits of `zoomCrop`.
  const tool = (icon: string, label: TextName<'client:imageEditor'>, change: (crop: Crop) => Crop) => (
    <Button
      appearance="ghost"
      status="basic"
      icon={icon}
      accessibilityLabel={t(`client:imageEditor.${label}`)}
      onPress={() => setCrop(change)}
      style={layout.tool}
    />
  );
  return (
    <View flex>
      <CropStage
        picture={picture}
        crop={crop}
        onChange={setCrop}
        isFree={!aspectRatio}
        hasCircleGuide={hasCircleGuide}
      />
      <View row center style={layout.tools}>
        {tool('minus-circle-outline', 'zoomOut', last => zoomCrop(last, 1 / ZOOM))}
        {tool('plus-circle-outline', 'zoomIn', last => zoomCrop(last, ZOOM))}
        {tool('refresh-outline', 'turn', turnCrop)}
        <Button
          appearance="ghost"
          status="basic"
          size="small"
          onPress={() => setCrop(startCrop(picture, aspectRatio))}
        >
          {t('client:imageEditor.reset')}
        </Button>
      </View>
    </View>
  );
}

const layout = StyleSheet.create({
  tools: { gap: 8, minHeight: 60, padding: 8 },
  tool: { width: 44 },
});
