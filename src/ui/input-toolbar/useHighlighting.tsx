import { type ReactElement, useMemo, useRef } from 'react';
import { StyleSheet, Text, type TextInputProps, type TextStyle } from 'react-native';
import { isWeb } from '../../core/env';
import { FONTS } from '../../core/layout';
import { createHighlighter } from '../../messaging/suggestions/highlight';
import type { SuggestionsMap, SuggestionsOptions } from '../../messaging/suggestions/types';
import { useTheme, View } from '../kit';
import { HighlightedText } from './HighlightedText';

interface Options {
  suggestionsMap: SuggestionsMap;
  suggestionsOptions?: SuggestionsOptions;
  disableTextFormatting?: boolean;
}

/** Parses what is being written. Its rules are built anew only when the commands or the options change. */
export const useMessageParser = ({ suggestionsMap, suggestionsOptions, disableTextFormatting }: Options) =>
  useMemo(
    () => createHighlighter(suggestionsMap, suggestionsOptions, disableTextFormatting),
    [suggestionsMap, suggestionsOptions, disableTextFormatting],
  );

interface Drawn extends Pick<TextInputProps, 'children' | 'value' | 'onScroll'> {
  accessoryLeft?: ReactElement;
  textStyle?: TextStyle;
}

/**
 * Properties for a text input that shows its text highlighted. Phones draw it in the field itself. A browser's field can't:
 * there the text is drawn under a field whose own letters are invisible, so both must break and place them alike.
 */
export const useHighlighting = (message: string, disabled: boolean | undefined, options: Options): Drawn => {
  const theme = useTheme();
  const parse = useMessageParser(options);
  const under = useRef<Text>(null);
  const text = useMemo(() => <HighlightedText parts={parse(message)} />, [parse, message]);
  if (!isWeb) return { children: text, value: undefined };

  return {
    value: message,
    accessoryLeft: (
      <View aria-hidden style={layout.window}>
        <Text
          ref={under}
          style={[layout.text, LETTERS, { color: disabled ? theme.textDisabledColor : theme.textBasicColor }]}
        >
          {text}
        </Text>
      </View>
    ),
    textStyle: FIELD,
    // Not through a drawing, which would come a moment after the field's own.
    onScroll: ({ currentTarget }) => {
      const field = currentTarget as unknown as HTMLTextAreaElement;
      const element = under.current as unknown as HTMLElement | null;
      if (element) element.style.transform = `translateY(${-field.scrollTop}px)`;
    },
  };
};

/** Pairs of letters that stand closer together would part where a highlighted stretch ends. */
const LETTERS: object = { fontKerning: 'none', fontVariantLigatures: 'none' };
const FIELD: object = { ...LETTERS, WebkitTextFillColor: 'transparent', scrollbarWidth: 'none' };

const layout = StyleSheet.create({
  window: { position: 'absolute', inset: 0, overflow: 'hidden', pointerEvents: 'none' },
  // As `Input` sets its text.
  text: {
    paddingHorizontal: 13,
    paddingVertical: 10,
    fontFamily: FONTS.REGULAR,
    fontSize: 16,
    lineHeight: 23,
  },
});
