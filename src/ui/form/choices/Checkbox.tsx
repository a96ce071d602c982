import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { Checkbox as KitCheckbox } from '../../kit/Checkbox';
import { Toggle } from '../../kit/Toggle';
import { ChoiceField, type ChoiceFieldProps } from './ChoiceField';
import { ChoiceLabel } from './options';

export interface CheckboxProps extends ChoiceFieldProps<boolean> {
  icon?: string;
  /** "switch" looks like a setting that is on or off. */
  type?: 'checkbox' | 'switch';
}

export const Checkbox = memo(function Checkbox({
  value,
  onChange,
  label,
  subtitle,
  required,
  icon,
  labelCategory,
  type = 'checkbox',
  disabled,
  error,
  style,
  ref,
}: CheckboxProps) {
  const isSwitch = type === 'switch';
  const Control = isSwitch ? Toggle : KitCheckbox;
  return (
    <ChoiceField ref={ref} required={required} error={error} style={style}>
      {(pick, spoken) => (
        <Control
          {...spoken}
          checked={!!value}
          onChange={pick(onChange)}
          disabled={disabled}
          style={[layout.row, isSwitch && layout.markAtEnd]}
        >
          <ChoiceLabel
            label={label}
            subtitle={subtitle}
            icon={icon}
            category={labelCategory}
            disabled={disabled}
          />
        </Control>
      )}
    </ChoiceField>
  );
});
Checkbox.displayName = 'Checkbox';

export const Switch = memo(function Switch(props: Omit<CheckboxProps, 'type'>) {
  return <Checkbox {...props} type="switch" />;
});
Switch.displayName = 'Switch';

const layout = StyleSheet.create({
  row: { minHeight: 44 },
  markAtEnd: { flexDirection: 'row-reverse' },
});
