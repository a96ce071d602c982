/*
 * Shows the chosen country as flag and calling code, and opens a list to choose another. The
 * choice comes back from the list selector as a selection, and an effect hands it to the form's
 * change handler.
 */
import { useEffect, useMemo } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n';
import { useLatest } from '../../ui/form/fieldHooks';
import type { FieldProps, LabelledProps } from '../../ui/form/fieldProps';
import { Form, Icon, Text, TouchableOpacity, useTheme, View } from '../../ui/kit';
import { getFieldFrame } from '../../ui/kit/fieldFrame';
import { useListSelector } from '../../ui/list-selector';
import { type CountryCode, getCallingCode, getCountryOptions, getFlag } from './countries';

interface Props extends FieldProps<CountryCode>, LabelledProps {}

/** The country that a phone number belongs to, chosen from a list that can be searched. */
export function CodeSelector({ value = 'US', onChange, field, label, required, disabled }: Props) {
  const { t, i18n } = useTranslation();
  const theme = useTheme();
  // Names both the selector and the key of the current choice. For the field code with value US,
  // the parameters contain code: { key: 'US' }.
  const name = String(field);
  const language = i18n.resolvedLanguage ?? 'en';
  const options = useMemo(() => getCountryOptions(language), [language]);
  const [selection, open] = useListSelector(
    name,
    { field: name, headerTitle: t('client:settings.phoneNumber.selectYourCountry'), [name]: { key: value } },
    options,
  );
  // Keeps the current value and handler within reach without making them dependencies. The effect
  // thus runs for a new selection only; if it also ran for a new value, an old selection could
  // overwrite a value set by the form.
  const latest = useLatest({ value, onChange });
  useEffect(() => {
    const { value: shown, onChange: change } = latest.current;
    // Before a choice there is no string, and choosing the same country again changes nothing.
    if (typeof selection === 'string' && selection !== shown) change?.(selection as CountryCode);
  }, [selection, latest]);

  // The flag is needed beside the code, since countries can share one: the United States and
  // Canada both have +1.
  const text = `${getFlag(value)} ${getCallingCode(value)}`;
  return (
    <View style={layout.field}>
      <Form.Label label={label} required={required} />
      <TouchableOpacity
        accessibilityLabel={`${typeof label === 'string' ? label : ''} ${text}`}
        disabled={disabled}
        onPress={open}
        style={[layout.frame, getFieldFrame(theme, { status: 'basic', isActive: false, disabled })]}
      >
        <Text>{text}</Text>
        <Icon name="arrow-ios-downward-outline" size={18} />
      </TouchableOpacity>
    </View>
  );
}

const layout = StyleSheet.create({
  field: { marginVertical: 5 },
  frame: { flexDirection: 'row', alignItems: 'center', gap: 8, height: 44, paddingHorizontal: 12 },
});
