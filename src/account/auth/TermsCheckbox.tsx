/*
 * A checkbox whose label contains a link. Pressing the box or the plain words of the label changes
 * the value, while pressing the link calls onLinkPress instead, as the inner Text takes the press.
 */
import { StyleSheet } from 'react-native';
import { ChoiceField, type ChoiceFieldProps } from '../../ui/form/choices/ChoiceField';
import { Checkbox, Text, View } from '../../ui/kit';

interface Props extends Omit<ChoiceFieldProps<boolean>, 'label' | 'subtitle'> {
  label: string;
  /** The words of the label that lead to what is agreed to. */
  link: string;
  onLinkPress: () => void;
}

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
  const [before, after] = label.split(link);
  return (
    <ChoiceField ref={ref} error={error}>
      {(pick, spoken) => (
        <View row align="center" style={layout.row}>
          <Checkbox
            {...spoken}
            accessibilityLabel={label}
            checked={value}
            onChange={pick(onChange)}
            disabled={disabled}
          />
          <Text category="p2" onPress={() => pick(onChange)(!value)} style={layout.text}>
            {before}
            <Text category="p2" status="info" accessibilityRole="link" onPress={onLinkPress}>
              {link}
            </Text>
            {after}
          </Text>
        </View>
      )}
    </ChoiceField>
  );
}

const layout = StyleSheet.create({ row: { gap: 12, minHeight: 44 }, text: { flex: 1 } });
