/*
 * Offers the ways into an account: e-mail and password, a new sign-up by e-mail, and the social
 * providers. Every login started here runs through enter, which stores its name in busy; that one
 * value locks the login button and the social buttons and picks the one that spins. A login that
 * resolves to a failure frees them again, while a success leaves them locked until the auth gate
 * moves on. The typed address is kept in the shared typedEmail, which is emptied at mount.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import firebase from '../../core/cloud';
import buildConfig, { isWeb } from '../../core/env';
import { catchInternalError } from '../../core/errors';
import { EMAIL, PASSWORD, presence } from '../../core/formRules';
import { useIsInvited } from '../../core/invitation';
import { useNavigation } from '../../core/navigation';
import { useTranslation } from '../../i18n';
import { Form } from '../../ui/form/Form';
import type { FormController } from '../../ui/form/formController';
import { FormInput, FormPassword } from '../../ui/form/inputs/FormInput';
import { Submit } from '../../ui/form/Submit';
import { Button } from '../../ui/kit/Button';
import { useIsLargeScreen } from '../../ui/kit/largeScreen';
import { canHover } from '../../ui/kit/pointer';
import { View } from '../../ui/kit/View';
import { AuthFormContainer } from './AuthFormContainer';
import { AuthScreen, ROOMY_HEIGHT } from './AuthScreen';
import { AuthTexts } from './AuthTexts';
import { EMAIL_INPUT, typedEmail } from './emailInput';
import { getUsableProviders, type Social } from './providers';
import { atFieldOf } from './refusedField';
import { SocialsBar } from './SocialsBar';
import { loginWithApple, loginWithEmailPassword, loginWithFacebook, loginWithGoogle } from './signIn';
import { useResumedSignUp } from './useResumedSignUp';

/**
 * Both objects live outside the component, so Form gets the same ones on each render. PASSWORD is
 * spread last, so a presence rule of its own would win over the general one.
 */
const constraints = { email: EMAIL, password: { presence, ...PASSWORD } };
const INITIAL = { email: buildConfig.USER_EMAIL, password: buildConfig.USER_PASSWORD };

/** A phone must be asked first. */
const useSocials = () => {
  // This list is shown until getUsableProviders answers: all three on the web, just Facebook
  // elsewhere, so that on a phone the other buttons appear only once they are known to work. If
  // the question fails, the error is reported and this list stays.
  const [socials, setSocials] = useState<Social[]>(isWeb ? ['Apple', 'Google', 'Facebook'] : ['Facebook']);
  useEffect(() => {
    getUsableProviders().then(setSocials).catch(catchInternalError('Login providers'));
  }, []);
  return socials;
};

export function Login() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  // Somebody who is already signed in at mount makes the screen start as if an e-mail login were
  // running. The login and social buttons stay locked until useResumedSignUp below calls back.
  const [busy, setBusy] = useState<string | undefined>(() =>
    firebase.auth().currentUser ? 'E-mail' : undefined,
  );
  const form = useRef<FormController>(null);
  const socials = useSocials();
  const isInvited = useIsInvited();
  useResumedSignUp(() => setBusy(undefined));
  useEffect(() => {
    // Of whoever was signed in before.
    typedEmail.current = '';
  }, []);
  // Both conditions must hold for two columns, and they follow the window as it is resized. A
  // large screen exactly ROOMY_HEIGHT high still stacks the ways, since the comparison is strict.
  const { height } = useWindowDimensions();
  // In a low window the other ways in would stand out of sight.
  const isWide = useIsLargeScreen() && height < ROOMY_HEIGHT;

  /** After a success the screen stays busy: the auth gate takes the user on. */
  const enter = async (way: string, login: () => Promise<unknown>) => {
    // What login resolves to is the failure, not a sign of success: loginWithEmailPassword gives
    // undefined when it worked and the error object when it did not. So a truthy result is what
    // unlocks the buttons.
    setBusy(way);
    if (await login()) setBusy(undefined);
  };

  return (
    <AuthScreen displayVersion isWide={isWide}>
      <AuthTexts title={t('client:auth.login.welcomeToZund')}>
        {t(isInvited ? 'client:auth.login.invited' : 'client:auth.login.aboutZund')}
      </AuthTexts>
      <View row={isWide} overflowVisible style={layout.ways}>
        <AuthFormContainer style={isWide && layout.half}>
          <Form
            controller={form}
            initialValues={INITIAL}
            validateFields={constraints}
            onChange={({ email }) => {
              // A plain shared object instead of state, so a keystroke does not render this screen
              // again through it. The effect above empties it at each mount, and the first change
              // fills it anew.
              typedEmail.current = email;
            }}
            onSubmit={({ email, password }) =>
              enter('E-mail', () => loginWithEmailPassword(email, password, atFieldOf(form)))
            }
          >
            <FormInput
              field="email"
              autoFocus={canHover()}
              keepsErrorRoom
              label={t('client:formLabels.email')}
              {...EMAIL_INPUT}
            />
            <FormPassword
              field="password"
              submit
              keepsErrorRoom
              label={t('client:formLabels.password')}
              autoComplete="current-password"
              textContentType="password"
            />
            <Button
              size="small"
              appearance="ghost"
              onPress={() => navigation.navigate('FORGOT_PASSWORD')}
              style={layout.forgotten}
            >
              {t('client:auth.login.forgotYourPassword')}
            </Button>
            <Submit loading={busy === 'E-mail'} disabled={!!busy}>
              {t('client:auth.login.login')}
            </Submit>
          </Form>
        </AuthFormContainer>
        <View style={[layout.otherWays, isWide && layout.half]}>
          <Button
            appearance="outline"
            status="control"
            onPress={() => navigation.navigate('AUTH_EMAIL_SIGN_UP')}
          >
            {t('client:auth.login.signUpUsingEmail')}
          </Button>
          <SocialsBar
            socials={socials}
            busy={busy}
            onLogin={{
              // These names must equal the Social names, because SocialsBar compares busy with
              // them to choose the spinning button. 'E-mail' equals none of them, so an e-mail
              // login disables all the social buttons and spins none.
              Apple: () => void enter('Apple', loginWithApple),
              Google: () => void enter('Google', loginWithGoogle),
              Facebook: () => void enter('Facebook', loginWithFacebook),
            }}
          />
        </View>
      </View>
    </AuthScreen>
  );
}

const layout = StyleSheet.create({
  ways: { gap: 16 },
  half: { flex: 1, justifyContent: 'center' },
  // Its text ends where the fields do. A wider margin would let the form slip sideways when the button has the focus.
  forgotten: { alignSelf: 'flex-end', paddingHorizontal: 4, marginRight: -4, marginBottom: 8 },
  // Keeps the light texts readable where the picture is bright.
  otherWays: { gap: 16, padding: 16, borderRadius: 16, backgroundColor: '#140f3d99' },
});
