import { memo, type ReactNode, useMemo } from 'react';
import { Text, type TextStyle } from 'react-native';
import { isWeb } from '../../core/env';
import { checkIsDark } from '../../core/layout/checkIsDark';
import type { HighlightMark } from '../../messaging/suggestions/highlight';
import type { Part } from '../../messaging/text/parseText';
import { useTheme } from '../kit';
import { drawParts } from '../kit/drawParts';
import type { Theme } from '../theme/processTheme';

/** Thicker letters as wide as before: those of the bold face would push all that follows away from the caret. */
const getBold = (ink: string | undefined): TextStyle =>
  isWeb
    ? ({ WebkitTextStroke: '0.5px' } as object)
    : { textShadowColor: ink, textShadowOffset: { width: 0.4, height: 0 }, textShadowRadius: 0.5 };

const createLook = (theme: Theme): Record<HighlightMark, TextStyle> => {
  const isDark = checkIsDark(theme);
  const inBold = (color: string | undefined): TextStyle => ({ ...getBold(color), color });
  return {
    sign: { color: theme.textHintColor, ...(isWeb && ({ WebkitTextStroke: '0' } as object)) },
    link: { textDecorationLine: 'underline' },
    expression: { backgroundColor: theme.backgroundBasicColor4 },
    reference: inBold(isDark ? theme.colorSecondary300 : theme.colorSecondary700),
    macro: inBold(theme.textSuccessActiveColor),
    dice: { color: theme.textPrimaryDisabledColor },
    function: { ...getBold(theme.textBasicColor), textDecorationLine: 'underline' },
    bold: getBold(theme.textBasicColor),
    // Slanted by the platform: the italic face is narrower.
    italic: { fontStyle: 'italic' },
    strike: { textDecorationLine: 'line-through' },
  };
};

interface Props {
  parts: readonly Part<HighlightMark>[];
}

/** What is being written, with every letter where the plain text has it. */
export const HighlightedText = memo(function HighlightedText({ parts }: Props) {
  const theme = useTheme();
  const look = useMemo(() => createLook(theme), [theme]);
  const draw = (shown: Props['parts'], isOnGround = false): ReactNode =>
    drawParts(shown, ({ mark, parts: inner }) => (
      // On the ground of an expression the paler signs could hardly be read.
      <Text style={!(isOnGround && mark === 'sign') && look[mark]}>
        {draw(inner, isOnGround || mark === 'expression')}
      </Text>
    ));
  return draw(parts);
});
HighlightedText.displayName = 'HighlightedText';
