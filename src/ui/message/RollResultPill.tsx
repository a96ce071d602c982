import { memo } from 'react';
import { StyleSheet, type TextStyle } from 'react-native';
import { isMobile, isWeb } from '../../core/env';
import { FONT_STYLES } from '../../core/layout';
import { useTranslation } from '../../i18n';
import { getRollOutcome } from '../../messaging/display/messageText';
import { Text } from '../kit/Text';
import type { Theme } from '../theme/processTheme';
import { useTheme } from '../theme/ThemeProvider';
import { RollParsed } from './RollParsed';
import { translateOutcome } from './translateOutcome';

interface RollResultPillProps {
  rollText: string;
  disabled?: boolean;
  color?: string;
  /** The message's sender code. */
  character?: string | null;
  /** The message is the viewer's own. */
  sameUser?: boolean;
  /** Its roll is the one that the popover shows. */
  visible?: boolean;
  showRollResult?: boolean;
  /** Nothing else stands in the message. */
  isAlone?: boolean;
  onRollPressed?: (rollText: string) => void;
}

/** What has room on one line of the chat list. */
const ONE_LINE = 18;

/** Short ones go to the next line as a whole. */
const keepTogether = (text: string) => (text.length > ONE_LINE ? text : text.replaceAll(' ', '\u00a0'));

/** Users see their own words on the info colour. */
const getColors = (theme: Theme, isOnInfo: boolean, isOpen?: boolean): TextStyle =>
  isOnInfo
    ? {
        backgroundColor: isOpen ? theme.colorInfo800 : theme.colorInfo600,
        borderColor: theme.colorInfo300,
      }
    : {
        backgroundColor: isOpen ? theme.colorBasicTransparent400 : theme.colorBasicTransparent100,
        borderColor: theme.colorBasicTransparent600,
      };

/** A roll within a line of text: its result, or with `showRollResult` all of it. */
export const RollResultPill = memo(function RollResultPill({
  rollText,
  disabled,
  color,
  character,
  sameUser,
  visible,
  showRollResult,
  isAlone,
  onRollPressed,
}: RollResultPillProps) {
  const theme = useTheme();
  const { t } = useTranslation();
  const isOnInfo = !!sameUser && !character;
  const outcome = getRollOutcome(rollText);
  const errorColor = isOnInfo ? theme.colorWarning200 : theme.textWarningColor;
  const isLarge = isAlone && !disabled && !showRollResult && !outcome.isError;
  const canPress = !disabled && !showRollResult && onRollPressed;
  return (
    <Text
      {...(canPress && { accessibilityRole: 'button', onPress: () => onRollPressed(rollText) })}
      aria-expanded={canPress ? !!visible : undefined}
      style={[
        layout.pill,
        disabled ? layout.small : isLarge ? layout.large : layout.normal,
        getColors(theme, isOnInfo, visible),
        showRollResult && layout.long,
      ]}
    >
      {/* Phones know no padding within a line. */}
      {isMobile && ' '}
      {showRollResult ? (
        <RollParsed rollText={rollText} color={color} resultSize={disabled ? 13 : isAlone ? 24 : 18} />
      ) : (
        <>
          <Text style={isLarge ? layout.largeDie : layout.die}>{'🎲\u00a0'}</Text>
          <Text style={FONT_STYLES.BOLD} color={outcome.isError ? errorColor : color}>
            {keepTogether(translateOutcome(outcome.text, t))}
          </Text>
        </>
      )}
      {isMobile && ' '}
    </Text>
  );
});
RollResultPill.displayName = 'RollResultPill';

const layout = StyleSheet.create({
  pill: {
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: 6,
    ...(isWeb && { paddingHorizontal: 5, boxDecorationBreak: 'clone' }),
  },
  // An edge around each of its lines would be a fence.
  long: { borderWidth: 0 },
  normal: { fontSize: 14, lineHeight: 19 },
  small: { fontSize: 12, lineHeight: 17 },
  // The event of its message.
  large: { fontSize: 24, lineHeight: 34 },
  die: { fontSize: 12 },
  largeDie: { fontSize: 20 },
});
