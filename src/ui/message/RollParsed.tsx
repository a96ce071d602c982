import { memo, type ReactNode, useMemo } from 'react';
import type { TextStyle } from 'react-native';
import { isWeb } from '../../core/env';
import { FONT_STYLES } from '../../core/layout';
import { useTranslation } from '../../i18n';
import { type FaceTag, parseRoll, type RollMark } from '../../messaging/display/rollText';
import { RESULT_ERROR_REGEX } from '../../messaging/text/markers';
import type { MarkedPart } from '../../messaging/text/parseText';
import { drawParts } from '../kit/drawParts';
import { type KitTextProps, Text } from '../kit/Text';
import { useTheme } from '../theme/ThemeProvider';
import { translateOutcome } from './translateOutcome';

/** One point below the letters. */
const getGlow = (color: string | undefined, radius: number): TextStyle =>
  isWeb
    ? ({ textShadow: `0 1px ${radius}px ${color}` } as TextStyle)
    : { textShadowColor: color, textShadowOffset: { width: 0, height: 1 }, textShadowRadius: radius };

const FACES: Record<FaceTag, { color: string; isGone?: boolean }> = {
  r: { color: 'color-basic-300', isGone: true },
  e: { color: 'color-info-500' },
  s: { color: 'color-success-500' },
  f: { color: 'color-danger-500' },
  c: { color: 'color-secondary-500' },
  d: { color: 'color-basic-300', isGone: true },
};

const STYLES: Partial<Record<RollMark['type'], TextStyle>> = {
  icon: { fontSize: 12 },
  gap: { fontSize: 8 },
  italic: FONT_STYLES.ITALIC,
  bold: FONT_STYLES.BOLD,
  error: FONT_STYLES.ITALIC,
};

/** Between a count and its word. */
const NO_BREAK = '\u00a0';

interface RollParsedProps extends Omit<KitTextProps, 'children'> {
  rollText: string;
  /** The letters of the result, which is the largest thing in a roll. */
  resultSize?: number;
}

/** The whole of a roll: what was asked, the dice and what became of them, the result. */
export const RollParsed = memo(function RollParsed({ rollText, resultSize = 18, ...rest }: RollParsedProps) {
  const theme = useTheme();
  const { t } = useTranslation();
  const parts = useMemo(() => {
    const translateError = (_: string, error: string) =>
      `<diceError>${translateOutcome(error, t)}</diceError>`;
    return parseRoll(rollText.replace(RESULT_ERROR_REGEX, translateError));
  }, [rollText, t]);

  const getStyle = (mark: RollMark): TextStyle | undefined => {
    if (mark.type === 'result') return { ...FONT_STYLES.BOLD, fontSize: resultSize };
    if (mark.type !== 'face') return STYLES[mark.type];
    const { color, isGone } = FACES[mark.tag];
    return isGone
      ? { textDecorationLine: 'line-through', opacity: 0.75, ...getGlow(theme[color], 3) }
      : { ...FONT_STYLES.BOLD, ...getGlow(theme[color], 2) };
  };
  const draw = ({ mark, parts: inner }: MarkedPart<RollMark>): ReactNode =>
    mark.type === 'successes' ? (
      t('client:rolls.success', { count: mark.count }).replaceAll(' ', NO_BREAK)
    ) : (
      <Text style={getStyle(mark)}>{drawParts(inner, draw)}</Text>
    );
  return <Text {...rest}>{drawParts(parts, draw)}</Text>;
});
RollParsed.displayName = 'RollParsed';
