/*
 * Draws one suggestion as a row of the list, and puts the selected one into words for those who
 * listen. Both take the title and the note from one table of layouts, looked up by the entry's
 * type, so what is heard names the row as it looks. Nothing is kept between renders: the selection
 * and the keys come from the caller.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { SUGGESTION_TYPES, type SuggestionType } from '../../core/clientConstants';
import { writeNumber } from '../../i18n/numbers';
import type { SuggestionEntry } from '../../messaging/suggestions/types';
import type { ChatSuggestions } from '../../messaging/suggestions/useChatSuggestions';
import { SLASHES_CHAR } from '../../messaging/text/markers';
import { HR, Icon, ListItem, Text, useTheme, View } from '../kit';
import { canHover } from '../kit/pointer';

interface Layout {
  title: (entry: SuggestionEntry) => string;
  /** Beside the title, in a quieter tone. */
  note?: (entry: SuggestionEntry) => string;
  isNoteItalic?: boolean;
  description: (entry: SuggestionEntry) => SuggestionEntry['value'];
  /**
   * How many lines the description may fill before it is cut; 1 when left out.
   */
  lines?: number;
  /**
   * Puts the value at the right end, with an icon if the entry is hidden. An empty value, or one
   * that writeNumber returns null or undefined for, shows as '--'.
   */
  hasValue?: boolean;
}

/**
 * The space in front parts it from the title, since the two are joined as they are: "Strength"
 * with the field "str" reads "Strength (str)".
 */
const getField = ({ field }: SuggestionEntry) => ` (${field})`;

const SHEET: Layout = {
  title: ({ label }) => label,
  note: getField,
  description: ({ key }) => key,
  hasValue: true,
};
/**
 * For a type that has no entry in LAYOUTS: no note, no figures, and a description of one line.
 */
const OTHER: Layout = { title: ({ label }) => label, description: ({ value }) => value };

const LAYOUTS: Partial<Record<SuggestionType, Layout>> = {
  [SUGGESTION_TYPES.ATTRIBUTE]: SHEET,
  [SUGGESTION_TYPES.INVENTORY]: SHEET,
  [SUGGESTION_TYPES.MACRO]: {
    title: ({ key }) => key,
    note: getField,
    description: ({ value }) => value,
    lines: 2,
  },
  [SUGGESTION_TYPES.DICE_FUNCTION]: {
    title: ({ command }) => command,
    // Two spaces set the usage apart from the name, on screen and in speech: "abs" with "abs(x)"
    // gives "abs  abs(x)".
    note: ({ value }) => `  ${value}`,
    isNoteItalic: true,
    description: ({ description }) => description,
    lines: 3,
  },
};

const getLayout = ({ type }: SuggestionEntry) => LAYOUTS[type] ?? OTHER;

/** For those who can't see which one a key would take. It stays as it is while they type: each change would be read. */
export const getSpokenSuggestion = ({
  selectedSuggestion: entry,
  isSuggestionChosen,
  isInsideDiceExpression,
  firstKey,
}: ChatSuggestions) => {
  // In a roll a slash ends it or divides, and who has begun one knows the sign.
  const isKnown = entry?.key === SLASHES_CHAR && isInsideDiceExpression;
  if (!entry || (isKnown && !isSuggestionChosen)) return undefined;
  const { title, note } = getLayout(entry);
  // A key is named only until the user has gone to an entry, and only where canHover() holds.
  const isByKey = canHover() && !isSuggestionChosen;
  if (isByKey && !firstKey) return undefined;
  // Without the fallback a layout that has no note would add the word "undefined".
  const name = title(entry) + (note?.(entry) ?? '');
  if (isByKey) return `${firstKey}: ${name}`;
  // Once chosen, the key gives way to the description, if there is one. What is left, unchosen and
  // without hover, is the bare name.
  return isSuggestionChosen && entry.description ? `${name}: ${entry.description}` : name;
};

interface Props {
  entry: SuggestionEntry;
  /**
   * The popup sets this when Enter takes the entry and isForTab when Tab does, so a row gets one
   * of them at most.
   */
  isSelected: boolean;
  /** Only the tab key takes it. */
  isForTab: boolean;
  onPress: () => void;
}

/** One completion, as its kind shows itself. */
export function SuggestionItem({ entry, isSelected, isForTab, onPress }: Props): ReactNode {
  const theme = useTheme();
  const { title, note, isNoteItalic, description, lines = 1, hasValue } = getLayout(entry);
  // Undefined leaves the texts their own colours; on the selected row one light ink replaces them
  // all.
  const ink = isSelected ? theme.colorBasic100 : undefined;
  return (
    <ListItem
      onPress={onPress}
      selected={isSelected}
      hoverColor={isSelected ? theme.colorInfo500 : theme.backgroundBasicColor2}
      title={
        <Text category="s2" color={ink}>
          {title(entry)}
          {note && (
            <Text category="c1" appearance="hint" color={ink} italic={isNoteItalic}>
              {note(entry)}
            </Text>
          )}
        </Text>
      }
      description={
        <Text category="c1" appearance="hint" color={ink} numberOfLines={lines}>
          {description(entry)}
        </Text>
      }
      right={
        (isForTab || hasValue) && (
          <View row align="center" style={layout.value}>
            {isForTab && (
              <Text category="c2" appearance="hint">
                Tab
              </Text>
            )}
            {hasValue && entry.hidden && <Icon name="eye-off" size={12} fill={ink} />}
            {hasValue && (
              <Text category="s1" color={ink} numberOfLines={1} style={layout.figures}>
                {entry.value === '' ? '--' : (writeNumber(entry.value) ?? '--')}
              </Text>
            )}
          </View>
        )
      }
      separator={
        entry.type !== SUGGESTION_TYPES.OTHER && (
          <HR marginVertical={0} color={theme.colorBasicTransparent200} />
        )
      }
      touchContainerStyle={layout.row}
    />
  );
}

const layout = StyleSheet.create({
  row: { paddingVertical: 6 },
  value: { gap: 6, maxWidth: 160 },
  figures: { fontVariant: ['tabular-nums'], flexShrink: 1 },
});
