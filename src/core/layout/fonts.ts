import type { TextStyle, ViewStyle } from 'react-native';
import { isAndroid, isIOS, isWeb } from '../env';

/** Until a face has come, browsers would show their own default, which has serifs. */
const withFallback = (face: string) => (isWeb ? `${face}, system-ui, sans-serif` : face);

/** The faces of `src/ui/theme/textFaces.ts`. */
export const FONTS = {
  REGULAR: withFallback('NunitoSans_400Regular'),
  DEMIBOLD: withFallback('NunitoSans_600SemiBold'),
  BOLD: withFallback('NunitoSans_700Bold'),
  ITALIC: withFallback('NunitoSans_400Regular_Italic'),
} as const;
export const ITALIC_FONT_FAMILY = FONTS.ITALIC;

export const FONT_STYLES: Readonly<Record<'BOLD' | 'ITALIC', TextStyle>> = {
  // Each face is a family of its own: a weight on top of it makes browsers and Android thicken the letters again.
  BOLD: { fontFamily: isAndroid ? FONTS.BOLD : FONTS.DEMIBOLD, fontWeight: isIOS ? '600' : 'normal' },
  ITALIC: { fontFamily: FONTS.ITALIC },
};

/** Phones and many computers have no Courier. */
export const MONOSPACE = isAndroid ? 'monospace' : isWeb ? 'Courier New, monospace' : 'Courier New';

export const getShadow = (): ViewStyle =>
  isWeb
    ? { boxShadow: '#00000010 2px 2px 4px 0px' }
    : {
        shadowColor: '#00000033',
        shadowOpacity: 0.4,
        shadowRadius: 2,
        shadowOffset: { width: 0, height: 2 },
        elevation: 2,
      };
