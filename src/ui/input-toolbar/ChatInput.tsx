import type { Ref } from 'react';
import { StyleSheet, type TextInput, type TextInputProps } from 'react-native';
import { isAndroid } from '../../core/env';
import { CHAT_INPUT_MAX_HEIGHT } from '../../core/layout';
import type { SuggestionsMap, SuggestionsOptions } from '../../messaging/suggestions/types';
import { Input, Text, useTheme, View } from '../kit';
import { useHighlighting } from './useHighlighting';

/** The counter shows from here on; what is too long gets a line of its own. */
const FEW_CHARACTERS = 500;

export interface ChatInputProps
  extends Pick<
    TextInputProps,
    | 'accessibilityHint'
    | 'accessibilityLabel'
    | 'autoFocus'
    | 'maxLength'
    | 'onBlur'
    | 'onChangeText'
    | 'onFocus'
    | 'onKeyPress'
    | 'selection'
  > {
  message: string;
  suggestionsMap: SuggestionsMap;
  suggestionsOptions?: SuggestionsOptions;
  disableTextFormatting?: boolean;
  disabled?: boolean;
  onChangePosition: (caret: number) => void;
  /** For browsers, which know no hint. */
  'aria-describedby'?: string;
  ref?: Ref<TextInput>;
}

/** Where the text is written. */
export function ChatInput({
  message,
  maxLength,
  suggestionsMap,
  suggestionsOptions,
  disableTextFormatting,
  disabled,
  onChangePosition,
  ...rest
}: ChatInputProps) {
  const theme = useTheme();
  const highlighted = useHighlighting(message, disabled, {
    suggestionsMap,
    suggestionsOptions,
    disableTextFormatting,
  });
  const remaining = (maxLength ?? Infinity) - message.length;
  return (
    <View flex>
      <Input
        {...rest}
        {...highlighted}
        disabled={disabled}
        multiline
        dynamicHeight
        maxHeight={CHAT_INPUT_MAX_HEIGHT}
        autoCorrect={!isAndroid}
        onSelectionChange={({ nativeEvent }) => onChangePosition(nativeEvent.selection.start)}
      />
      {remaining >= 0 && remaining <= FEW_CHARACTERS && (
        <Text
          aria-hidden
          category="c2"
          textAlign="right"
          status={remaining === 0 ? 'danger' : 'info'}
          style={[layout.remaining, { backgroundColor: theme.backgroundBasicColor2 }]}
        >
          {remaining}
        </Text>
      )}
    </View>
  );
}

const layout = StyleSheet.create({
  remaining: {
    position: 'absolute',
    right: 4,
    // Over the last line of a long text, but not over the frame.
    bottom: 3,
    paddingHorizontal: 4,
    borderRadius: 8,
    fontVariant: ['tabular-nums'],
    pointerEvents: 'none',
  },
});
