import { StyleSheet } from 'react-native';
import { Field } from '../../ui/form';
import { useFieldError } from '../../ui/form/fieldHooks';
import type { FieldProps } from '../../ui/form/fieldProps';
import { Checkbox, Error, Text, View } from '../../ui/kit';

interface Props extends FieldProps<boolean> {
  label: string;
  link?: string;
  onLinkPress?: () => void;
}

/** A box to tick, with a link to what is agreed to. */
export function TermsCheckbox({ label, link, onLinkPress, value = false, onChange, error, disabled }: Props) {
  const [shownError] = useFieldError(error);
  return (
    <Field>
      <View row align="center" style={layout.row}>
        <Checkbox
          accessibilityLabel={link ? `${label} ${link}` : label}
          checked={value}
          onChange={onChange}
          disabled={disabled}
        />
        <Text category="p2" onPress={() => onChange?.(!value)} style={layout.text}>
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
      <Error error={shownError} />
    </Field>
  );
}

const layout = StyleSheet.create({ row: { gap: 12, minHeight: 44 }, text: { flex: 1 } });
