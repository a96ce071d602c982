/*
 * Shows the form that completes an account: picture, nickname, username, an e-mail address if the
 * user has none of their own, and the consent to the terms. Each change is copied to a
 * module-level object along with the uid, so a remount for the same user starts from what was
 * typed. Submitting hands the values to setUpAccount, whose result decides whether the
 * verification screen follows or the auth gate takes over. A failure goes to the server error
 * handler and unlocks the form.
 */
import { useRef, useState } from 'react';
import { AVATAR_TYPES } from '../../core/clientConstants';
import firebase from '../../core/cloud';
import { FIELD_LIMITS } from '../../core/constants';
import { getInitialSetupConstraints } from '../../core/formRules';
import { openTermsLink } from '../../core/links';
import { useNavigation } from '../../core/navigation';
import { handleServerError } from '../../core/serverErrors';
import { useTranslation } from '../../i18n';
import type { FormController } from '../../ui/form/formController';
import { AvatarPicker } from '../../ui/images';
import { Form, Icon } from '../../ui/kit';
import { canHover } from '../../ui/kit/pointer';
import { AuthFormContainer } from './AuthFormContainer';
import { AuthScreen } from './AuthScreen';
import { AuthTexts } from './AuthTexts';
import { EMAIL_INPUT } from './emailInput';
import { atFieldOf } from './refusedField';
import { checkHasOwnEmail, type SetUpValues, setUpAccount } from './setUpAccount';
import { TermsCheckbox } from './TermsCheckbox';

/** The browser's back button takes the form away, and the sign-up leads to it again. */
const typed: { uid?: string; values?: SetUpValues } = {};

export function InitialSetup() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [isBusy, setBusy] = useState(false);
  const form = useRef<FormController>(null);
  // Worked out once at mount, so a later change of the account alters neither the starting values
  // nor whether the e-mail field is there. Kept values count only under the same uid: what was
  // typed as one user is dropped when another signs in, and the form then starts with just that
  // user's address, if any.
  const [{ uid, first, hasEmail }] = useState(() => {
    const user = firebase.auth().currentUser;
    const kept = typed.uid === user?.uid ? typed.values : undefined;
    return {
      uid: user?.uid,
      first: kept ?? { email: user?.email ?? undefined },
      hasEmail: checkHasOwnEmail(user),
    };
  });

  const onSubmit = async (values: SetUpValues) => {
    setBusy(true);
    try {
      // Read again at each submit, as the session may have ended while the form was open. The
      // throw lands in the catch below, so it is reported like any other failure.
      const user = firebase.auth().currentUser;
      if (!user) throw new Error('Nobody is signed in');
      // With a proven address the auth gate takes the user on, and the screen stays busy until then.
      if (await setUpAccount(user, values)) navigation.replace('AUTH_VERIFY_EMAIL');
    } catch (error) {
      // The form's controller goes along, so that an error that belongs to one field can be told
      // there.
      handleServerError(error, 'InitialSetup onSubmit', atFieldOf(form));
      // Only a failure ends the busy state. Clearing it after a success too would allow a second
      // submit before the screen is left.
      setBusy(false);
    }
  };

  // The same translated words are put into the label and given as the link, because TermsCheckbox
  // finds the link by searching the label for exactly this text.
  const terms = t('client:auth.initialSetup.ZundTermsAndPrivacy');
  return (
    <AuthScreen canLogout loading={isBusy}>
      <AuthTexts title={t('client:auth.initialSetup.welcomeToZund')}>
        {t('client:auth.initialSetup.firstSetup')}
      </AuthTexts>
      <AuthFormContainer>
        <Form
          controller={form}
          initialValues={first}
          validateFields={getInitialSetupConstraints(hasEmail)}
          onChange={values => Object.assign(typed, { uid, values })}
          onSubmit={onSubmit}
        >
          <AvatarPicker
            field="avatarUrl"
            avatarType={AVATAR_TYPES.USER}
            icon={<Icon name="person" size={40} />}
          />
          <Form.Input
            field="name"
            required
            autoFocus={canHover()}
            label={t('client:auth.initialSetup.nickname')}
            subtitle={t('client:auth.initialSetup.nicknameDesc')}
            maxLength={FIELD_LIMITS.ALIAS}
          />
          <Form.Input
            field="username"
            submit={hasEmail}
            required
            label={t('client:formLabels.username')}
            subtitle={t('client:auth.initialSetup.usernameDesc')}
            maxLength={FIELD_LIMITS.USERNAME}
            autoCapitalize="none"
            autoCorrect={false}
          />
          {!hasEmail && (
            <Form.Input
              field="email"
              submit
              required
              label={t('client:formLabels.email')}
              subtitle={t('client:auth.initialSetup.emailDescription')}
              maxLength={FIELD_LIMITS.EMAIL}
              {...EMAIL_INPUT}
            />
          )}
          <TermsCheckbox
            field="terms"
            label={t('client:auth.initialSetup.agreeTerms', { terms })}
            link={terms}
            onLinkPress={() => void openTermsLink()}
          />
          <Form.Submit loading={isBusy} disabled={isBusy} style={{ marginTop: 10 }}>
            {t('shared:common.confirm').toUpperCase()}
          </Form.Submit>
        </Form>
      </AuthFormContainer>
    </AuthScreen>
  );
}
