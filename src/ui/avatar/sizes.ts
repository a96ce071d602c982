import type { TextCategory } from '../kit/Text';

interface Measures {
  side: number;
  /** Absent: the icon's own size. */
  icon?: number;
  text: TextCategory;
}

const SIZES = {
  tiny: { side: 24, text: 'c2' },
  small: { side: 32, icon: 14, text: 'label' },
  medium: { side: 40, icon: 24, text: 'h6' },
  large: { side: 56, icon: 32, text: 'h5' },
  huge: { side: 80, icon: 40, text: 'h4' },
} as const satisfies Record<string, Measures>;
export type AvatarSize = keyof typeof SIZES;

const getMeasures = (size: AvatarSize): Measures => SIZES[size];

export const getSide = (size: AvatarSize) => getMeasures(size).side;
export const getIconSize = (size: AvatarSize) => getMeasures(size).icon;
export const getTextCategory = (size: AvatarSize) => getMeasures(size).text;
