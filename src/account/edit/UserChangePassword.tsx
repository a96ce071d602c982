/*
 * Replaces the password of the signed-in user, who has to prove the current one first. The form is
 * given the merged rules and hands its values to the submit handler. That handler runs the change,
 * then shows a toast and goes back. A failure at any step skips the rest and is passed on together
 * with the form, so that a refusal can be tied to the input it concerns.
 */
import { EmailAuthProvider, reauthenticateWithCredential, updatePassword } from 'firebase/auth';
import { useRef, useState } from 'react';
import { logEvent } from '../../core/analytics';
import firebase from '../../core/cloud';
import { ERROR_CODES } from '../../core/errorCodes';
import { CHANGE_PASSWORD, PASSWORD } from '../../core/formRules';
import { useNavigation } from '../../core/navigation';
import { handleServerError } from '../../core/serverErrors';
import { Toast } from '../../core/toast';
import { useTranslation } from '../../i18n';
import type { FormController } from '../../ui/form/formController';
import { Form, Screen } from '../../ui/kit';
import { atFieldOf } from '../auth/refusedField';
import { NEW_PASSWORD_INPUT } from './passwordInput';

/** The sign-in takes no other passwords, so none may be chosen here. */
const constraints = { ...CHANGE_PASSWORD, newPassword: { ...CHANGE_PASSWORD.newPassword, ...PASSWORD } };

/**
 * Ties the refusal of the current password to its own input. Codes without an entry here have no
 * input of their own.
 */
const REFUSED = { [ERROR_CODES.FIREBASE_AUTH_WRONG_PASSWORD]: 'currentPassword' };

type Values = Partial<Record<'currentPassword' | 'newPassword' | 'confirmNewPassword', string>>;

/**
 * The repeated password is not read here, so whether both entries match has to be settled by the
 * form's rules before this runs. Missing values become empty strings because Firebase expects
 * strings.
 */
const changePassword = async ({ currentPassword = '', newPassword = '' }: Values) => {
  const user = firebase.auth().currentUser;
  if (!user?.email) throw new Error('The account has no e-mail address');
  // Must come before the update: this is the step that checks the current password, and Firebase
  // refuses a new one when the last sign-in is too long ago.
  await reauthenticateWithCredential(user, EmailAuthProvider.credential(user.email, currentPassword));
  await updatePassword(user, newPassword);
  logEvent('USER_CHANGED_PASSWORD');
};

export function UserChangePassword() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [loading, setLoading] = useState(false);
  const form = useRef<FormController>(null);

  const onSubmit = async (values: Values) => {
    setLoading(true);
    try {
      await changePassword(values);
      Toast.success(t('client:settings.changePassword.changed'));
      navigation.goBack();
    } catch (error) {
      handleServerError(error, 'ChangePassword onSubmit', atFieldOf(form, REFUSED));
    } finally {
      // Runs after a failure too, so that the form can be sent again.
      setLoading(false);
    }
  };

  return (
    <Screen>
      <Form controller={form} validateFields={constraints} onSubmit={onSubmit} contentPadding={20}>
        <Form.Password
          field="currentPassword"
          label={t('client:settings.changePassword.currentPassword')}
          {...NEW_PASSWORD_INPUT}
          autoComplete="current-password"
          textContentType="password"
        />
        <Form.Password
          field="newPassword"
          label={t('client:settings.changePassword.newPassword')}
          {...NEW_PASSWORD_INPUT}
        />
        <Form.Password
          field="confirmNewPassword"
          submit
          label={t('client:settings.changePassword.confirmNewPassword')}
          {...NEW_PASSWORD_INPUT}
        />
        <Form.Submit loading={loading} disabled={loading} style={{ marginTop: 12 }}>
          {t('client:settings.changePassword.changePassword')}
        </Form.Submit>
      </Form>
    </Screen>
  );
}
