import { getCharacterColor } from '../ui/avatar';
import { useTheme } from '../ui/kit';
import { makeReadable } from '../ui/theme/contrast';

/** The colour that people chose for a character: as letters on the theme's surfaces, and as a ground of white letters. */
export const useCharacterInk = (color: unknown) => {
  const theme = useTheme();
  const chosen = getCharacterColor(color) ?? theme.colorPrimary500 ?? '';
  return {
    ink: makeReadable(chosen, theme.backgroundBasicColor1 ?? ''),
    fill: makeReadable(chosen, '#ffffff'),
  };
};
