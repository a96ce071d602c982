/*
 * Draws a Tool for each shortcut that the options do not hide, and hands its text to onPress when
 * pressed. It edits nothing itself: where the text goes is up to the caller.
 */
import functions from '../../../common/assets/images/chat/function.png';
import macro from '../../../common/assets/images/chat/macro.png';
import roll from '../../../common/assets/images/chat/roll.png';
import sheet from '../../../common/assets/images/chat/sheet.png';
import { useTranslation } from '../../i18n';
import type { SuggestionsOptions } from '../../messaging/suggestions/types';
import { ATTRIBUTE_CHAR, FUNCTION_CHAR, MACRO_CHAR, SLASHES_CHAR } from '../../messaging/text/markers';
import { Tool } from './Tool';

/**
 * The marker finds the options and serves as the React key, while the text is what gets typed.
 * They differ for the roll, whose space lets the user go on at once: "// ". The buttons stand in
 * this order.
 */
const SHORTCUTS = [
  { marker: MACRO_CHAR, text: MACRO_CHAR, image: macro, label: 'macros' },
  { marker: ATTRIBUTE_CHAR, text: ATTRIBUTE_CHAR, image: sheet, label: 'sheetFields' },
  { marker: SLASHES_CHAR, text: `${SLASHES_CHAR} `, image: roll, label: 'roll' },
  { marker: FUNCTION_CHAR, text: FUNCTION_CHAR, image: functions, label: 'functions' },
] as const;

interface Props {
  /**
   * Without it the buttons are all shown and enabled.
   */
  options?: SuggestionsOptions;
  /** Given the text to type. */
  onPress: (text: string) => void;
}

/** Buttons that type what a command begins with. */
export function SuggestionShortcuts({ options, onPress }: Props) {
  const { t } = useTranslation();
  return SHORTCUTS.filter(({ marker }) => !options?.[marker]?.hidden).map(
    ({ marker, text, image, label }) => (
      <Tool
        key={marker}
        image={image}
        accessibilityLabel={t(`client:chat.toolbar.${label}`)}
        disabled={options?.[marker]?.disabled}
        onPress={() => onPress(text)}
      />
    ),
  );
}
