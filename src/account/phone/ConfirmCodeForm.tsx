/*
 * Asks for the code that was sent by SMS and hands it to the caller as a plain string. The code
 * can be typed or taken from the clipboard, and both ways end in the same state. Checking it is
 * left to the caller, who also controls the loading flag.
 */
import { useState } from 'react';
import { FIELD_LIMITS } from '../../core/constants';
import { catchUnknownError } from '../../core/errors';
import { useTranslation } from '../../i18n';
import { clipboard } from '../../platform/clipboard';
import { InputAction } from '../../ui/form/inputs/InputAction';
import { Form } from '../../ui/kit';

/** Takes over the whole text of the clipboard. */
export function PasteCode({ onPaste }: { onPaste: (text: string) => void }) {
  const { t } = useTranslation();
  const paste = async () => {
    // An empty clipboard leaves the input as it is. A failed read rejects and is caught where the
    // button starts this.
    const text = await clipboard.read();
    if (text) onPaste(text);
  };
  return (
    <InputAction
      icon="copy-outline"
      label={t('shared:common.paste')}
      onPress={() => void paste().catch(catchUnknownError('PasteCode'))}
    />
  );
}

interface Props {
  /** As people read it. */
  number: string;
  /**
   * While true, the submit button is disabled, so the same code is not sent twice from it.
   */
  loading: boolean;
  onSubmit: (code: string) => void;
}

export function ConfirmCodeForm({ number, loading, onSubmit }: Props) {
  const { t } = useTranslation();
  // Kept here instead of inside the form, because the paste button has to fill the input from
  // outside. It replaces the whole object, which is enough as long as code is the only field.
  const [values, setValues] = useState({ code: '' });
  return (
    <Form
      values={values}
      onChange={setValues}
      onSubmit={({ code }) => onSubmit(code ?? '')}
      contentPadding={20}
    >
      <Form.Section
        title={t('client:settings.phoneNumber.enterTheCode')}
        subtitle={t('client:settings.phoneNumber.weSentAnSms', { number })}
        style={{ marginTop: 0 }}
      />
      <Form.Input
        field="code"
        submit
        label={t('client:settings.phoneNumber.confirmationCode')}
        keyboardType="number-pad"
        autoComplete="sms-otp"
        textContentType="oneTimeCode"
        returnKeyType="go"
        maxLength={FIELD_LIMITS.PHONE_CONFIRMATION_CODE}
        hideRemainingChars
        accessoryRight={<PasteCode onPaste={code => setValues({ code })} />}
      />
      <Form.Submit icon="phone-outline" loading={loading} disabled={loading} style={{ marginTop: 12 }}>
        {t('client:settings.phoneNumber.verifyCode')}
      </Form.Submit>
    </Form>
  );
}
