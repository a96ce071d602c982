import { CHAR_COLORS } from '../core/constants';
import type { TextName, Translate } from '../i18n';

const NAMES: Record<(typeof CHAR_COLORS)[number], TextName<'client:character.colors'>> = {
  '#E54052': 'red',
  '#066ED6': 'blue',
  '#06D6A0': 'turquoise',
  '#ED3BC8': 'pink',
  '#FF6F59': 'coral',
  '#AC25D6': 'purple',
  '#F18F01': 'orange',
  '#574AE2': 'indigo',
  '#04A777': 'green',
};

/** Of a character's colour, for who does not see it; characters of old have colours of their own. */
export const getColorName = (color: unknown, t: Translate) => {
  const known = CHAR_COLORS.find((value, place) => color === place || color === value);
  return known && t(`client:character.colors.${NAMES[known]}`);
};
