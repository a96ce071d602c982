/*
 * Draws a read-only input that shows a text and asks for its list to be opened on a press, on
 * certain keys or through an accessibility action. The touchable around it takes the presses of
 * pointers, while the keyboard and screen readers deal with the input inside. The form's input
 * gets its inner component from here, which adds the combobox role and keeps the text from being
 * edited.
 */
import { memo, type Ref } from 'react';
import { StyleSheet, type TextInput, type TextInputKeyPressEvent } from 'react-native';
import { Form } from '../form';
import type { FormInputProps } from '../form/inputs/FormInput';
import { Input, type InputProps } from '../form/inputs/Input';
import { Icon } from '../kit/Icon';
import { Spinner } from '../kit/Spinner';
import { TouchableOpacity } from '../kit/Touchable';
import { View } from '../kit/View';
import { useTheme } from '../theme/ThemeProvider';

export interface SelectorInputProps
  extends Omit<FormInputProps, 'value' | 'onChangeText' | 'multiline' | 'InputComponent' | 'ref'> {
  text: string;
  onOpen: () => void;
  loading?: boolean;
  ref?: Ref<TextInput>;
}

/** Keyboards and screen readers meet the input inside. */
const FOR_POINTERS: object = { accessible: false, role: 'none', tabIndex: -1 };
const OPENING_KEYS = ['Enter', ' ', 'ArrowDown'];

/** An input that shows a choice and opens its list; Tab only passes through it. */
export function SelectorInput({ text, onOpen, loading, disabled, ...rest }: SelectorInputProps) {
  const theme = useTheme();
  const openByKey = (event: TextInputKeyPressEvent) => {
    // Other keys, Tab among them, keep their usual effect.
    if (disabled || !OPENING_KEYS.includes(event.nativeEvent.key)) return;
    // Otherwise the browser could also act on the key, for instance scroll the page on ArrowDown.
    event.preventDefault();
    onOpen();
  };
  return (
    <TouchableOpacity {...FOR_POINTERS} disabled={disabled} onPress={onOpen}>
      <Form.Input
        {...rest}
        InputComponent={ChoiceInput}
        value={text}
        trim={false}
        disabled={disabled || loading}
        onKeyPress={openByKey}
        onAccessibilityAction={onOpen}
        // A press on the label opens the list like one on the input.
        labelProps={{ ...rest.labelProps, onPress: undefined }}
        accessoryRight={
          <View center style={layout.sign}>
            {loading ? (
              <Spinner size="tiny" />
            ) : (
              <Icon
                name="list-outline"
                size={20}
                fill={disabled ? theme.textDisabledColor : theme.textBasicColor}
              />
            )}
          </View>
        }
      />
    </TouchableOpacity>
  );
}

const OPENS_LIST: object = { role: 'combobox', 'aria-haspopup': 'dialog', 'aria-expanded': false };
/**
 * The handler does not look at the action's name, so what is offered here does the same as a
 * press.
 */
const ACTIVATE = [{ name: 'activate' }];

/**
 * The fixed props come after the spread ones, so nothing the form passes down can change the role
 * or make the input editable.
 */
const ChoiceInput = memo(function ChoiceInput(props: InputProps) {
  return (
    <Input {...props} {...OPENS_LIST} accessibilityActions={ACTIVATE} readOnly textStyle={layout.text} />
  );
});

const layout = StyleSheet.create({
  // The touchable around it gets the presses.
  text: { pointerEvents: 'none' },
  sign: { width: 42 },
});
