/*
 * Draws the handle at one corner of a crop frame and reports how it is moved. Dragging and arrow
 * keys both end in the same three callbacks, in the order start, move, end, so the owner needs no
 * second path for the keyboard. The component keeps no position: the owner passes a new `left` and
 * `top`.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n';
import { moveByKeys } from './arrowKeys';
import type { Corner } from './crop';
import { useDrag } from './useDrag';

interface Props {
  corner: Corner;
  /**
   * With `top` the centre of the handle: a `left` of 100 puts the box of 44 at 78.
   */
  left: number;
  top: number;
  onStart: () => void;
  /** By pixels of the screen since the start. */
  onMove: (dx: number, dy: number) => void;
  onEnd: () => void;
}

export const CORNERS: readonly Corner[] = ['topLeft', 'topRight', 'bottomRight', 'bottomLeft'];
/**
 * Much larger than the visible knob of 18, so that a finger can hit it.
 */
const TARGET = 44;

export function CropCorner({ corner, left, top, onStart, onMove, onEnd }: Props) {
  const { t } = useTranslation();
  const drag = useDrag({ onStart, onDrag: ({ dx, dy }) => onMove(dx, dy), onEnd });
  // Each key step is a whole drag of its own, because `onMove` counts from the last start.
  const step = (dx: number, dy: number) => {
    onStart();
    onMove(dx, dy);
    onEnd();
  };
  return (
    <View
      {...drag}
      {...moveByKeys(step)}
      focusable
      accessibilityRole="button"
      accessibilityLabel={t(`client:imageEditor.corners.${corner}`)}
      style={[layout.target, { left: left - TARGET / 2, top: top - TARGET / 2 }]}
    >
      <View style={layout.knob} />
    </View>
  );
}

const layout = StyleSheet.create({
  target: {
    position: 'absolute',
    width: TARGET,
    height: TARGET,
    borderRadius: TARGET / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  // On any picture: white, with a dark edge.
  knob: {
    width: 18,
    height: 18,
    borderRadius: 9,
    backgroundColor: '#fff',
    borderWidth: 1,
    borderColor: 'rgba(0, 0, 0, 0.5)',
  },
});
