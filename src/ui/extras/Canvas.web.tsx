/*
 * Measures its view, sizes a canvas to match and calls `draw` with units of layout, not of device
 * pixels.
 */
import { memo, useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import type { CanvasProps } from './Canvas';

/** A surface to draw on, as sharp as the screen. */
export const Canvas = memo(function Canvas({ draw, children: _children, ...rest }: CanvasProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const [{ width, height }, setSize] = useState({ width: 0, height: 0 });
  useEffect(() => {
    const surface = canvas.current;
    const context = surface?.getContext('2d');
    // Before the first layout the size is 0 by 0, and nothing is drawn.
    if (!surface || !context || !width || !height) return;
    const density = window.devicePixelRatio;
    // Also wipes it.
    surface.width = width * density;
    surface.height = height * density;
    // Setting the size has reset the scale, so it does not add up. At density 2, a 200 by 100 view
    // gets 400 by 200 pixels.
    context.scale(density, density);
    draw(context, { width, height });
  }, [draw, width, height]);
  return (
    <View {...rest} onLayout={({ nativeEvent: { layout } }) => setSize(layout)}>
      <canvas ref={canvas} style={{ position: 'absolute', width, height }} />
    </View>
  );
});
Canvas.displayName = 'Canvas';
