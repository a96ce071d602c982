/*
 * Shows a picture in a frame and turns drags, pinches, taps and the wheel into one zoom state,
 * which the image's transform draws. Changes go through toZoom with the measured frame, which
 * limits scale and shift; the one exception is a drag of the whole picture, which may follow the
 * finger up or down. Each drag is reckoned from the zoom held at its start, and its end decides
 * between tap, closing and settling back.
 */
import { useEffect, useRef, useState } from 'react';
import { type View as PlatformView, StyleSheet } from 'react-native';
import { useDrag } from '../../../app/images/useDrag';
import { wheel } from '../../../platform/wheel';
import { FastImage, View } from '../../../ui/kit';
import { StatusView } from './StatusView';
import { enlarge, type Size, toZoom, WHOLE, type Zoom } from './zoom';

/** Further than this, a drag of the whole picture puts it away. */
const AWAY = 100;
const TAP = 6;
const SECOND_TAP_MS = 300;
const CLOSER = 2.5;

interface Props {
  uri: string;
  accessibilityLabel: string;
  onClose: () => void;
}

/** All of a picture. Two fingers, a double tap or the wheel enlarge it; dragged up or down it is put away. */
export function ZoomablePicture({ uri, accessibilityLabel, onClose }: Props) {
  const frame = useRef<PlatformView>(null);
  const [size, setSize] = useState<Size>({ width: 0, height: 0 });
  const [zoom, setZoom] = useState(WHOLE);
  // Nothing sets this back to loading. ImageViewer uses the uri as key, so another picture gets a
  // new component with fresh state.
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');
  const start = useRef(WHOLE);
  const moved = useRef({ way: 0, dy: 0 });
  const tappedAt = useRef(0);

  const change = (next: Zoom) => setZoom(toZoom(next, size));
  // The listener closes over size and is therefore renewed when the frame is measured again. It
  // works on the held zoom, so several wheel steps before a render add up: a way of -100 enlarges
  // by about 1.16, one of 100 shrinks to about 0.86.
  useEffect(() => {
    const view = frame.current;
    if (!view) return undefined;
    return wheel.listen(view, way => setZoom(held => toZoom(enlarge(held, 1.0015 ** -way), size)));
  }, [size]);

  const onTap = () => {
    const now = Date.now();
    const isSecond = now - tappedAt.current < SECOND_TAP_MS;
    // After a double tap the time goes back to 0, so a third quick tap starts a new pair instead
    // of undoing the second.
    tappedAt.current = isSecond ? 0 : now;
    if (isSecond) change(zoom.scale > 1 ? WHOLE : enlarge(zoom, CLOSER));
  };
  const dragging = useDrag({
    onStart: () => {
      start.current = zoom;
      moved.current = { way: 0, dy: 0 };
    },
    onDrag: ({ dx, dy, growth }) => {
      const { scale, x, y } = enlarge(start.current, growth);
      // The furthest way is kept, so a finger that returns to its start does not count as a tap. A
      // pinch counts as 100 at once, for it may hardly move.
      moved.current = { way: Math.max(moved.current.way, Math.hypot(dx, dy), growth === 1 ? 0 : AWAY), dy };
      if (scale > 1) change({ scale, x: x + dx, y: y + dy });
      else setZoom({ ...WHOLE, y: dy });
    },
    onEnd: () => {
      const { way, dy } = moved.current;
      // At scale 1, a drag that ends 120 down closes the picture. One that ends at 80 goes through
      // change, where the limit at scale 1 is 0, and the picture springs back to the middle.
      if (way < TAP) onTap();
      else if (zoom.scale === 1 && Math.abs(dy) > AWAY) onClose();
      else change(zoom);
    },
  });

  return (
    <View
      ref={frame}
      flex
      {...dragging}
      onLayout={({ nativeEvent }) => setSize(nativeEvent.layout)}
      style={[layout.frame, HELD]}
    >
      <FastImage
        source={{ uri }}
        accessibilityLabel={accessibilityLabel}
        resizeMode="contain"
        onLoad={() => setState('shown')}
        onError={() => setState('failed')}
        style={[
          layout.picture,
          { transform: [{ translateX: zoom.x }, { translateY: zoom.y }, { scale: zoom.scale }] },
        ]}
      />
      <StatusView error={state === 'failed'} loading={state === 'loading'} />
    </View>
  );
}

/** Browsers only, which would scroll or enlarge the page. */
const HELD: object = { touchAction: 'none' };

const layout = StyleSheet.create({
  frame: { overflow: 'hidden', userSelect: 'none' },
  picture: { width: '100%', height: '100%' },
});
