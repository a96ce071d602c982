import { chooseReadable, makeReadable } from '../../ui/theme/contrast';
import type { Theme } from '../../ui/theme/processTheme';

/** The ground of a sender's name: the colour as chosen, or the nearest shade that its ink can be read on. */
export const getPlate = (theme: Theme, color = theme.backgroundBasicColor4) => {
  const ink = chooseReadable(color, theme.colorBasic100, theme.colorBasic1100, 4.25);
  return { ink, ground: makeReadable(color, ink) };
};
export type Plate = ReturnType<typeof getPlate>;
