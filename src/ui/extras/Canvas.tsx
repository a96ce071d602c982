import { memo } from 'react';
import { View, type ViewProps } from 'react-native';

export interface CanvasProps extends ViewProps {
  /** Draws on the empty surface, at first and whenever its size or this function changes. */
  draw: (context: CanvasRenderingContext2D, size: { width: number; height: number }) => void;
}

/** Phones have no such surface: what stands inside takes its place. */
export const Canvas = memo(function Canvas({ draw: _draw, ...rest }: CanvasProps) {
  return <View {...rest} />;
});
Canvas.displayName = 'Canvas';
