import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { Checkbox } from '../../kit/Checkbox';
import { ChoiceField, type ChoiceFieldProps } from './ChoiceField';
import { ChoiceLabel, type Option } from './options';

/** By option value; a list of the ticked values is understood too. */
type Ticks = Readonly<Record<string, boolean>> | readonly string[];

interface CheckgroupProps extends Omit<ChoiceFieldProps<Ticks>, 'onChange'> {
  options: readonly Option<string>[];
  onChange?: (ticks: Record<string, boolean>) => void;
}

const toRecord = (ticks: Ticks | undefined): Record<string, boolean> =>
  Array.isArray(ticks)
    ? Object.fromEntries(ticks.map((value: string) => [value, true]))
    : { ...(ticks as Record<string, boolean> | undefined) };

export const Checkgroup = memo(function Checkgroup({
  value,
  onChange,
  options,
  disabled,
  ...rest
}: CheckgroupProps) {
  const ticks = toRecord(value);
  return (
    <ChoiceField {...rest} role="group">
      {pick =>
        options.map(option => (
          <Checkbox
            key={option.value}
            checked={!!ticks[option.value]}
            onChange={checked => pick(onChange)({ ...ticks, [option.value]: checked })}
            disabled={disabled || option.disabled}
            style={layout.row}
          >
            <ChoiceLabel {...option} disabled={disabled || option.disabled} />
          </Checkbox>
        ))
      }
    </ChoiceField>
  );
});
Checkgroup.displayName = 'Checkgroup';

const layout = StyleSheet.create({ row: { minHeight: 44, paddingVertical: 4 } });
