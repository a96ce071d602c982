/*
 * Creates an account from an email address and a password typed twice. The form checks the values
 * against `constraints` before they go to Firebase, and a refusal is handed to the shared error
 * handler together with the form's controller. Nothing here navigates after a success. The address
 * is kept outside the component, so it outlives this screen.
 */
import { createUserWithEmailAndPassword, signInWithEmailAndPassword } from 'firebase/auth';
import { useRef, useState } from 'react';
import firebase from '../../core/cloud';
import { ERROR_CODES } from '../../core/errorCodes';
import { EMAIL_SIGN_UP, PASSWORD } from '../../core/formRules';
import { getErrorCode } from '../../core/networkErrors';
import { handleServerError } from '../../core/serverErrors';
import { useTranslation } from '../../i18n';
import { Form } from '../../ui/form/Form';
import type { FormController } from '../../ui/form/formController';
import { FormInput, FormPassword } from '../../ui/form/inputs/FormInput';
import { Submit } from '../../ui/form/Submit';
import { canHover } from '../../ui/kit/pointer';
import { AuthFormContainer } from './AuthFormContainer';
import { AuthScreen } from './AuthScreen';
import { AuthTexts } from './AuthTexts';
import { EMAIL_INPUT, typedEmail } from './emailInput';
import { atFieldOf } from './refusedField';
import { useResumedSignUp } from './useResumedSignUp';

/** The sign-in takes no other passwords, so none may be chosen here. */
const constraints = { ...EMAIL_SIGN_UP, password: { ...EMAIL_SIGN_UP.password, ...PASSWORD } };

/**
 * All are optional because only the email has an initial value. `confirmPassword` matters to the
 * form's checks alone; `onSignUp` does not read it.
 */
type Values = Partial<Record<'email' | 'password' | 'confirmPassword', string>>;

/**
 * Asks password managers to suggest a new password instead of filling in a stored one. Both
 * password fields carry it.
 */
const NEW_PASSWORD = { autoComplete: 'new-password', textContentType: 'newPassword' } as const;

/** An account whose answer was lost is there all the same: who tries again, with the same password, goes on with it. */
const signUp = async (email: string, password: string) => {
  const auth = firebase.auth();
  try {
    await createUserWithEmailAndPassword(auth, email, password);
  } catch (error) {
    // Only a taken address leads on to the sign-in; all other errors, such as a lost connection,
    // go straight to the caller.
    if (getErrorCode(error) !== ERROR_CODES.FIREBASE_AUTH_EMAIL_ALREADY_IN_USE) throw error;
    // If the sign-in fails as well, the first error is thrown and not the second: the person
    // learns that the address is taken, not that a password was wrong for an account that may be
    // somebody else's.
    await signInWithEmailAndPassword(auth, email, password).catch(() => Promise.reject(error));
  }
};

export function EmailSignUp() {
  const { t } = useTranslation();
  const [isBusy, setBusy] = useState(false);
  // Shared by the form, which gets it as its controller, and the error handling in `onSignUp`.
  const form = useRef<FormController>(null);
  // Besides a failed attempt this is the only way the button is freed again.
  useResumedSignUp(() => setBusy(false));

  /** After a success the screen stays busy: the auth gate takes the new user on. */
  const onSignUp = async ({ email = '', password = '' }: Values) => {
    setBusy(true);
    try {
      await signUp(email, password);
    } catch (error) {
      handleServerError(error, 'EmailSignUp onSignUp', atFieldOf(form));
      // Not in a `finally`, which would free the button after a success too and allow a second
      // sign-up while the screen is still there.
      setBusy(false);
    }
  };

  return (
    <AuthScreen canGoBack>
      <AuthTexts title={t('client:auth.signup.signUp')} />
      <AuthFormContainer>
        <Form
          controller={form}
          initialValues={{ email: typedEmail.current }}
          validateFields={constraints}
          onChange={({ email }) => {
            // The password reset starts from the same holder, so an address typed here is already
            // filled in there.
            typedEmail.current = email;
          }}
          onSubmit={onSignUp}
        >
          <FormInput
            field="email"
            required
            keepsErrorRoom
            autoFocus={canHover()}
            label={t('client:formLabels.email')}
            {...EMAIL_INPUT}
          />
          <FormPassword
            field="password"
            required
            keepsErrorRoom
            label={t('client:formLabels.password')}
            {...NEW_PASSWORD}
          />
          <FormPassword
            field="confirmPassword"
            submit
            required
            keepsErrorRoom
            label={t('client:auth.signup.confirmPassword')}
            {...NEW_PASSWORD}
          />
          <Submit loading={isBusy} disabled={isBusy} style={{ marginTop: 10 }}>
            {t('shared:common.continue').toUpperCase()}
          </Submit>
        </Form>
      </AuthFormContainer>
    </AuthScreen>
  );
}
