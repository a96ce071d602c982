/*
 * Asks Firebase to send a mail for resetting the password. What follows depends on `openOutbox`:
 * without it a toast confirms the mail and the screen closes, with it the screen stays and offers
 * a button to the outbox in place of the form. The email field starts with the address last kept
 * in `typedEmail`, but a change made here is not written back.
 */
import { sendPasswordResetEmail } from 'firebase/auth';
import { useRef, useState } from 'react';
import firebase from '../../core/cloud';
import { RESET_PASSWORD } from '../../core/formRules';
import { openOutbox } from '../../core/links';
import { useNavigation } from '../../core/navigation';
import { handleServerError } from '../../core/serverErrors';
import { Toast } from '../../core/toast';
import { useTranslation } from '../../i18n';
import { Form } from '../../ui/form/Form';
import type { FormController } from '../../ui/form/formController';
import { FormInput } from '../../ui/form/inputs/FormInput';
import { Submit } from '../../ui/form/Submit';
import { canHover } from '../../ui/kit/pointer';
import { AuthFormContainer } from './AuthFormContainer';
import { AuthScreen } from './AuthScreen';
import { AuthTexts } from './AuthTexts';
import { EMAIL_INPUT, typedEmail } from './emailInput';
import { OutboxButton } from './OutboxButton';
import { atFieldOf } from './refusedField';

export function ForgotPassword() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  // Drives both the spinner and the lock on the button, so one request has to end before the next
  // can be sent.
  const [isBusy, setBusy] = useState(false);
  const form = useRef<FormController>(null);
  /** A local server sends no mail out. */
  const [isInOutbox, setInOutbox] = useState(false);

  const onResetPassword = async ({ email }: { email: string }) => {
    setBusy(true);
    try {
      await sendPasswordResetEmail(firebase.auth(), email);
      // Tested as a value and not called: here it only tells whether there is an outbox to open.
      if (openOutbox) {
        setInOutbox(true);
        // Leaves out the toast and the way back, but still passes through `finally`, which ends
        // the busy state.
        return;
      }
      Toast.success(t('client:auth.forgotPassword.sentInstructions'));
      navigation.goBack();
    } catch (error) {
      // The form stays in place after a failure, since `isInOutbox` is still false, and the
      // request can be sent again.
      handleServerError(error, 'ForgotPassword onResetPassword', atFieldOf(form));
    } finally {
      // Runs on all three ways out: mail in the outbox, mail sent, and failure.
      setBusy(false);
    }
  };

  // `isInOutbox` switches the text and the panel together. Nothing sets it back, so another mail
  // can be asked for only after the screen has been opened anew.
  return (
    <AuthScreen canGoBack>
      <AuthTexts title={t('client:auth.forgotPassword.header')}>
        {t(`client:auth.forgotPassword.${isInOutbox ? 'sentLocally' : 'instructions'}`)}
      </AuthTexts>
      <AuthFormContainer>
        {isInOutbox ? (
          // Who comes back from the mail has a new password to sign in with.
          <OutboxButton onOpen={navigation.goBack} />
        ) : (
          <Form
            controller={form}
            initialValues={{ email: typedEmail.current }}
            validateFields={RESET_PASSWORD}
            onSubmit={onResetPassword}
          >
            <FormInput
              field="email"
              submit
              required
              autoFocus={canHover()}
              label={t('client:formLabels.email')}
              {...EMAIL_INPUT}
            />
            <Submit loading={isBusy} disabled={isBusy} style={{ marginTop: 10 }}>
              {t('client:auth.forgotPassword.resetPassword')}
            </Submit>
          </Form>
        )}
      </AuthFormContainer>
    </AuthScreen>
  );
}
