import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n';
import type { OpenPicture, PicturePart, PictureSize } from '../../platform/contracts';
import { wheel } from '../../platform/wheel';
import { useLatest } from '../../ui/form/fieldHooks';
import { Image } from '../../ui/kit';
import { moveByKeys } from './arrowKeys';
import { CORNERS, CropCorner } from './CropCorner';
import { type Crop, moveCorner, moveCrop, zoomCrop } from './crop';
import { type Drag, useDrag } from './useDrag';

interface Props {
  picture: OpenPicture;
  crop: Crop;
  onChange: (crop: Crop) => void;
  /** The part's corners can be drawn to any shape. */
  isFree: boolean;
  hasCircleGuide?: boolean;
}

/** Around the part, so that the corners can be reached and something of the rest is seen. */
const MARGIN = 32;
/** Pixels of a wheel that double the picture. */
const DOUBLING = 400;

/** Where the picture lies on the stage: the part in its middle, as large as it goes. */
const place = (stage: PictureSize, part: PicturePart) => {
  const scale = Math.min(
    Math.max(1, stage.width - 2 * MARGIN) / part.width,
    Math.max(1, stage.height - 2 * MARGIN) / part.height,
  );
  return {
    scale,
    left: stage.width / 2 - (part.x + part.width / 2) * scale,
    top: stage.height / 2 - (part.y + part.height / 2) * scale,
  };
};

/** The picture, and the part of it that is kept. It is dragged, pinched and turned by the wheel under a frame that stays. */
export function CropStage({ picture, crop, onChange, isFree, hasCircleGuide }: Props) {
  const { t } = useTranslation();
  const [stage, setStage] = useState<PictureSize>();
  // While a corner is drawn the picture rests, and the frame changes.
  const [resting, setResting] = useState<PicturePart>();
  const start = useRef(crop);
  const view = useRef<View>(null);
  const { scale, left, top } = place(stage ?? crop.size, resting ?? crop.part);

  const remember = () => {
    start.current = crop;
  };
  const drag = ({ dx, dy, growth }: Drag) =>
    onChange(moveCrop(zoomCrop(start.current, growth), -dx / scale, -dy / scale));
  const panHandlers = useDrag({ onStart: remember, onDrag: drag });

  const turnWheel = useLatest((pixels: number) => onChange(zoomCrop(crop, 2 ** (-pixels / DOUBLING))));
  useEffect(() => wheel.listen(view.current, pixels => turnWheel.current(pixels)), [turnWheel]);

  const { part, size, turns } = crop;
  const frame = {
    left: left + part.x * scale,
    top: top + part.y * scale,
    width: part.width * scale,
    height: part.height * scale,
  };
  return (
    <View
      ref={view}
      {...panHandlers}
      {...moveByKeys((dx, dy) => onChange(moveCrop(crop, -dx / scale, -dy / scale)))}
      focusable
      // Screen readers keep the arrow keys for themselves elsewhere.
      role="application"
      accessibilityLabel={t('client:imageEditor.picture')}
      onLayout={({ nativeEvent }) => setStage(nativeEvent.layout)}
      style={[layout.stage, UNSCROLLED]}
    >
      {stage && (
        <>
          <Image
            source={{ uri: picture.uri }}
            accessible={false}
            alt=""
            style={{
              position: 'absolute',
              left: 0,
              top: 0,
              width: picture.width,
              height: picture.height,
              transform: [
                { translateX: left + (size.width * scale - picture.width) / 2 },
                { translateY: top + (size.height * scale - picture.height) / 2 },
                { rotate: `${turns * 90}deg` },
                { scale },
              ],
            }}
          />
          <View style={[layout.frame, frame]}>{hasCircleGuide && <View style={layout.circle} />}</View>
          {isFree &&
            CORNERS.map(corner => (
              <CropCorner
                key={corner}
                corner={corner}
                left={frame.left + (corner.endsWith('Right') ? frame.width : 0)}
                top={frame.top + (corner.startsWith('bottom') ? frame.height : 0)}
                onStart={() => {
                  remember();
                  setResting(part);
                }}
                onMove={(dx, dy) => onChange(moveCorner(start.current, corner, dx / scale, dy / scale))}
                onEnd={() => setResting(undefined)}
              />
            ))}
        </>
      )}
    </View>
  );
}

const SHADE = 'rgba(0, 0, 0, 0.6)';

/** A browser's page would scroll or grow under the fingers. */
const UNSCROLLED: object = { touchAction: 'none' };

const layout = StyleSheet.create({
  stage: {
    flex: 1,
    overflow: 'hidden',
    backgroundColor: '#1d1b20',
  },
  frame: {
    position: 'absolute',
    pointerEvents: 'none',
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: '#fff',
    boxShadow: `0 0 0 4000px ${SHADE}`,
  },
  circle: { flex: 1, borderRadius: 9999, boxShadow: '0 0 0 4000px rgba(0, 0, 0, 0.35)' },
});
