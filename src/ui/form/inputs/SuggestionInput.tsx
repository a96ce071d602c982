import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, type TextInput } from 'react-native';
import formula from '../../../../common/assets/images/chat/function.png';
import { FONTS } from '../../../core/layout/fonts';
import { Image } from '../../kit/Image';
import { useTheme } from '../../theme/ThemeProvider';
import type { FieldHandle } from '../formController';
import type { FormInputProps } from './FormInput';
import { OpeningInput } from './OpeningInput';

interface SuggestionInputProps
  extends Pick<
    FormInputProps,
    | 'field'
    | 'value'
    | 'label'
    | 'accessibilityLabel'
    | 'subtitle'
    | 'placeholder'
    | 'required'
    | 'error'
    | 'disabled'
    | 'autoFocus'
    | 'submit'
    | 'onSubmitEditing'
    | 'multiline'
    | 'dynamicHeight'
    | 'maxNumberOfLines'
    | 'minHeight'
    | 'style'
  > {
  /** Opens the screen on which the formula is written. */
  onEdit: () => void;
  ref?: Ref<FieldHandle>;
}

/** Shows a formula, which is written on a screen of its own. */
export function SuggestionInput({ value, onEdit, disabled, ref, ...rest }: SuggestionInputProps) {
  const theme = useTheme();
  const input = useRef<TextInput>(null);
  const [opened, setOpened] = useState<{ value: unknown }>();
  useImperativeHandle(ref, () => ({ reveal: () => input.current?.focus() }));
  return (
    <OpeningInput
      {...rest}
      ref={input}
      text={typeof value === 'string' || typeof value === 'number' ? String(value) : ''}
      onOpen={() => {
        setOpened({ value });
        onEdit();
      }}
      // As by the tab key: what is typed replaces it.
      selectTextOnFocus={rest.autoFocus}
      isDone={rest.submit && !!opened && opened.value !== value}
      disabled={disabled}
      textStyle={layout.formula}
      sign={
        <Image
          source={formula}
          size={22}
          tintColor={disabled ? theme.textDisabledColor : theme.textPrimaryColor}
        />
      }
    />
  );
}

const layout = StyleSheet.create({ formula: { fontFamily: FONTS.DEMIBOLD } });
