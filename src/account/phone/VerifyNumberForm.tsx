/*
 * Collects country and number for the first step of the verification and passes both on unchanged.
 * The rules for the number are given to the form, while joining calling code and digits is left to
 * the caller. The note at the end tells how often a number may be changed.
 */
import { StyleSheet } from 'react-native';
import { FIELD_LIMITS, PHONE_USER_CHANGE_DAYS } from '../../core/constants';
import { VERIFY_MOBILE_NUMBER } from '../../core/formRules';
import { useTranslation } from '../../i18n';
import { Form, Text, View } from '../../ui/kit';
import { CodeSelector } from './CodeSelector';
import type { CountryCode } from './countries';

/**
 * The country is kept as its code, not as a calling code, because several countries can share one
 * calling code.
 */
export interface NumberValues {
  code: CountryCode;
  /** The digits as typed: a first zero counts. */
  number: string;
}

interface Props {
  /**
   * Set by the caller from the press until the step has ended; it disables the button meanwhile.
   */
  loading: boolean;
  onSubmit: (values: NumberValues) => void;
}

/**
 * The form starts with the same country that the selector falls back to, so what is shown and what
 * is submitted agree even if the user never opens the list.
 */
const INITIAL: NumberValues = { code: 'US', number: '' };

export function VerifyNumberForm({ loading, onSubmit }: Props) {
  const { t } = useTranslation();
  return (
    <Form
      initialValues={INITIAL}
      validateFields={VERIFY_MOBILE_NUMBER}
      onSubmit={onSubmit}
      contentPadding={20}
      contentContainerStyle={layout.content}
    >
      <Text category="p2">{t('client:settings.phoneNumber.verifyIsRequired')}</Text>
      <View row align="flex-start" style={layout.number}>
        <CodeSelector field="code" label={t('client:settings.phoneNumber.countryCode')} />
        <Form.Input
          field="number"
          submit
          required
          label={t('client:settings.phoneNumber.phoneNumber')}
          keyboardType="number-pad"
          autoComplete="tel-national"
          textContentType="telephoneNumber"
          maxLength={FIELD_LIMITS.PHONE_NUMBER}
          hideRemainingChars
          style={layout.digits}
        />
      </View>
      <Form.Submit icon="phone-outline" loading={loading} disabled={loading}>
        {t('client:settings.phoneNumber.getVerificationCode')}
      </Form.Submit>
      <Text category="c1" appearance="hint">
        {t('client:settings.phoneNumber.changeEveryDays', { count: PHONE_USER_CHANGE_DAYS })}
      </Text>
    </Form>
  );
}

/**
 * The input takes the width that the country selector leaves free.
 */
const layout = StyleSheet.create({
  content: { gap: 12 },
  number: { gap: 12 },
  digits: { flex: 1 },
});
