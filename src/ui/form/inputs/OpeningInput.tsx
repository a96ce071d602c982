import { memo, type ReactNode, type Ref } from 'react';
import { StyleSheet, type TextInput, type TextInputKeyPressEvent } from 'react-native';
import { OPENING_KEYS } from '../../kit/keys';
import { Spinner } from '../../kit/Spinner';
import { TouchableOpacity } from '../../kit/Touchable';
import { typeAhead } from '../../kit/typeAhead';
import { View } from '../../kit/View';
import { FormInput, type FormInputProps } from './FormInput';
import { Input, type InputProps } from './Input';

export interface OpeningInputProps
  extends Omit<FormInputProps, 'value' | 'onChangeText' | 'accessoryRight' | 'InputComponent' | 'ref'> {
  text: string;
  onOpen: () => void;
  /** At the right end: what will open. */
  sign: ReactNode;
  loading?: boolean;
  /** What opens has done its work: Enter is done with the field, as in any text. */
  isDone?: boolean;
  ref?: Ref<TextInput>;
}

/** Keyboards and screen readers meet the input inside. */
const FOR_POINTERS: object = { accessible: false, role: 'none', tabIndex: -1 };

/** Looks like an input, and opens the screen on which its value is made: by a press, or with what is typed. */
export function OpeningInput({ text, onOpen, sign, loading, isDone, disabled, ...rest }: OpeningInputProps) {
  const openByKey = (event: TextInputKeyPressEvent) => {
    const key = event.nativeEvent as unknown as KeyboardEvent;
    if (disabled || (isDone && key.key === 'Enter')) return;
    if (!OPENING_KEYS.includes(key.key) && !typeAhead(key)) return;
    event.preventDefault();
    onOpen();
  };
  return (
    <TouchableOpacity {...FOR_POINTERS} disabled={disabled} onPress={onOpen}>
      <FormInput
        {...rest}
        InputComponent={ReadInput}
        value={text}
        trim={false}
        disabled={disabled || loading}
        // So `presses.ts` knows where Enter goes on and where it opens.
        returnKeyType={isDone ? 'go' : undefined}
        onKeyPress={openByKey}
        onAccessibilityAction={onOpen}
        // A press on the label opens it like one on the input.
        labelProps={{ ...rest.labelProps, onPress: undefined }}
        accessoryRight={
          <View center style={layout.sign}>
            {loading ? <Spinner size="tiny" /> : sign}
          </View>
        }
      />
    </TouchableOpacity>
  );
}

const OPENS_SCREEN: object = { role: 'combobox', 'aria-haspopup': 'dialog', 'aria-expanded': false };
const ACTIVATE = [{ name: 'activate' }];

const ReadInput = memo(function ReadInput(props: InputProps) {
  return (
    <Input
      {...props}
      {...OPENS_SCREEN}
      accessibilityActions={ACTIVATE}
      readOnly
      textStyle={[props.textStyle, layout.text]}
    />
  );
});

const layout = StyleSheet.create({
  // The touchable around it gets the presses.
  text: { pointerEvents: 'none' },
  sign: { width: 42 },
});
