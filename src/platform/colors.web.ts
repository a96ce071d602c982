import { processColor } from 'react-native';

const BLACK = 0xff000000;

/**
 * In place of a library that knows all colour spaces (`metro.config.js`): the navigation asks it only whether a ground is
 * transparent, and for the colour of its shadows.
 */
export default (color: string) => {
  const bytes = Number(processColor(color) ?? BLACK);
  const [alpha, ...parts] = [24, 16, 8, 0].map(shift => (bytes >>> shift) & 0xff) as [number, ...number[]];
  return {
    alpha: (opacity?: number) =>
      opacity === undefined ? alpha / 0xff : `rgba(${[...parts, opacity].join(', ')})`,
  };
};
