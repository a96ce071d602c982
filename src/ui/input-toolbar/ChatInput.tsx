import type { Ref } from 'react';
import { StyleSheet, type TextInput, type TextInputProps } from 'react-native';
import { isAndroid } from '../../core/env';
import { CHAT_INPUT_MAX_HEIGHT } from '../../core/layout';
import { Input, Text, View } from '../kit';

/** The counter shows from here on. */
const FEW_CHARACTERS = 500;

export interface ChatInputProps
  extends Pick<
    TextInputProps,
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
  disabled?: boolean;
  onChangePosition: (caret: number) => void;
  ref?: Ref<TextInput>;
}

/** Where the text is written. */
export function ChatInput({ message, maxLength, onChangePosition, ...rest }: ChatInputProps) {
  const remaining = (maxLength ?? Infinity) - message.length;
  return (
    <View flex>
      <Input
        {...rest}
        value={message}
        maxLength={maxLength}
        hideRemainingChars
        multiline
        dynamicHeight
        maxHeight={CHAT_INPUT_MAX_HEIGHT}
        autoCorrect={!isAndroid}
        onSelectionChange={({ nativeEvent }) => onChangePosition(nativeEvent.selection.start)}
      />
      {remaining <= FEW_CHARACTERS && (
        <Text
          category="c2"
          textAlign="right"
          status={remaining > 0 ? 'info' : 'danger'}
          style={layout.remaining}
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
    right: 6,
    bottom: 1,
    fontVariant: ['tabular-nums'],
    pointerEvents: 'none',
  },
});
