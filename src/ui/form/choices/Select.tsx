import { memo } from 'react';
import { IndexPath } from '../../kit/Menu';
import { Select as KitSelect, SelectItem } from '../../kit/Select';
import { ChoiceField, type ChoiceFieldProps } from './ChoiceField';

type Value = string | number | null;

interface SelectFieldProps extends ChoiceFieldProps<Value> {
  options: readonly { value: Value; label: string }[];
  placeholder?: string;
}

export const Select = memo(function Select({
  value,
  onChange,
  options,
  placeholder,
  disabled,
  ...rest
}: SelectFieldProps) {
  const index = options.findIndex(option => option.value === value);
  const name = typeof rest.label === 'string' ? rest.label : undefined;
  return (
    <ChoiceField {...rest}>
      {(pick, spoken, hasError) => (
        <KitSelect
          {...spoken}
          accessibilityLabel={name}
          value={options[index]?.label}
          placeholder={placeholder}
          selectedIndex={index < 0 ? undefined : new IndexPath(index)}
          onSelect={({ row }) => {
            const chosen = options[row];
            if (chosen && row !== index) pick(onChange)(chosen.value);
          }}
          disabled={disabled}
          status={hasError ? 'danger' : 'basic'}
        >
          {options.map(option => (
            <SelectItem key={String(option.value)} title={option.label} />
          ))}
        </KitSelect>
      )}
    </ChoiceField>
  );
});
Select.displayName = 'Select';
