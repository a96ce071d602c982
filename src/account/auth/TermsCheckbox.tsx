import { StyleSheet } from 'react-native';
import { ChoiceField, type ChoiceFieldProps } from '../../ui/form/choices/ChoiceField';
import { Checkbox, Text, View } from '../../ui/kit';

interface Props extends Omit<ChoiceFieldProps<boolean>, 'label' | 'subtitle'> {
  label: string;
  link?: string;
  onLinkPress?: () => void;
}

/** A box to tick, with a link to what is agreed to. */
export function TermsCheckbox({
  label,
  link,
  onLinkPress,
  value = false,
  onChange,
  error,
  disabled,
  ref,
}: Props) {
  return (
    <ChoiceField ref={ref} error={error}>
      {(pick, spoken) => (
        <View row align="center" style={layout.row}>
          <Checkbox
            {...spoken}
            accessibilityLabel={link ? `${label} ${link}` : label}
            checked={value}
            onChange={pick(onChange)}
            disabled={disabled}
          />
          <Text category="p2" onPress={() => pick(onChange)(!value)} style={layout.text}>
            {label}
            {!!link && (
              <>
                {' '}
                <Text category="p2" status="info" accessibilityRole="link" onPress={onLinkPress}>
                  {link}
                </Text>
              </>
            )}
          </Text>
        </View>
      )}
    </ChoiceField>
  );
}

const layout = StyleSheet.create({ row: { gap: 12, minHeight: 44 }, text: { flex: 1 } });
