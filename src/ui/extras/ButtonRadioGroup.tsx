/*
 * Shows options as buttons in a radio group, with the one equal to `value` filled. A press goes
 * through the field's `pick` to `onChange`; the choice itself is held by the caller.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { ChoiceField, type ChoiceFieldProps } from '../form/choices/ChoiceField';
import { Button } from '../kit/Button';
import { View } from '../kit/View';

type Value = string | number | boolean | null;

interface ButtonRadioGroupProps extends ChoiceFieldProps<Value> {
  /**
   * Values need distinct string forms, as these are the keys: 1 and '1' would clash.
   */
  options: readonly { value: Value; label: string; disabled?: boolean }[];
}

/** One choice among a few, each a button. */
export const ButtonRadioGroup = memo(function ButtonRadioGroup({
  value,
  onChange,
  options,
  disabled,
  ...rest
}: ButtonRadioGroupProps) {
  return (
    <ChoiceField {...rest} role="radiogroup">
      {pick => (
        <View row style={layout.buttons}>
          {options.map(option => {
            // Strict equality: '1' does not choose 1, and null can be an option of its own.
            // Pressing the chosen button reports nothing, so a choice cannot be taken back here.
            const isChosen = option.value === value;
            return (
              <Button
                key={String(option.value)}
                role="radio"
                aria-checked={isChosen}
                appearance={isChosen ? 'filled' : 'outline'}
                disabled={disabled || option.disabled}
                onPress={() => !isChosen && pick(onChange)(option.value)}
              >
                {option.label}
              </Button>
            );
          })}
        </View>
      )}
    </ChoiceField>
  );
});
ButtonRadioGroup.displayName = 'ButtonRadioGroup';

const layout = StyleSheet.create({ buttons: { flexWrap: 'wrap', gap: 8 } });
