/*
 * Holds the user until their e-mail address is proven, with one button to check it and one to send
 * another mail. A check asks the server first and then reloads the local user; leaving the screen
 * is up to the auth gate. A sent mail starts a waiting time, during which the second button is
 * disabled and a countdown is shown. The two actions share busy, so neither starts while the other
 * runs, and both clear it at the end, whether they succeeded or not.
 */
import { reload } from 'firebase/auth';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { logEvent } from '../../core/analytics';
import { callableUserCheckEmailVerification } from '../../core/callables';
import { getSyncTimestamp } from '../../core/clock';
import firebase from '../../core/cloud';
import { ERROR_CODES } from '../../core/errorCodes';
import { knownError, unknownError } from '../../core/errors';
import { openOutbox } from '../../core/links';
import { handleServerError } from '../../core/serverErrors';
import { MINUTE } from '../../core/time';
import { Toast } from '../../core/toast';
import { useTranslation } from '../../i18n';
import { Button, HR, Text, TimerText, useTheme } from '../../ui/kit';
import { AuthFormContainer } from './AuthFormContainer';
import { AuthScreen } from './AuthScreen';
import { AuthTexts } from './AuthTexts';
import { OutboxButton } from './OutboxButton';
import { sendVerificationMail } from './sendVerificationMail';
import { useNoticeVerification } from './useNoticeVerification';

/**
 * Read at each call, as the session can end while the screen is open. Both callers use it inside
 * their try, so the throw is reported and does not leave a button spinning.
 */
const getUser = () => {
  const user = firebase.auth().currentUser;
  if (!user) throw new Error('Nobody is signed in');
  return user;
};

/**
 * The code is looked for in the message of the error, not in a code property.
 */
const isNotVerified = (error: unknown) =>
  error instanceof Error && error.message === ERROR_CODES.ZUND_EMAIL_NOT_VERIFIED;

export function VerifyEmail() {
  const { t } = useTranslation();
  const { colorBasic100: light } = useTheme();
  const [busy, setBusy] = useState<'check' | 'resend'>();
  /** When the next mail may be asked for. */
  const [resendAt, setResendAt] = useState<Date>();

  useNoticeVerification(() => logEvent('VERIFY_EMAIL_DONE'));

  /** The screen never leaves by itself: the auth gate follows what the server writes. */
  const checkEmailVerification = async () => {
    // Unlike the other button, the check button is not disabled by this, it only shows that it is
    // loading.
    setBusy('check');
    try {
      if (await callableUserCheckEmailVerification()) logEvent('VERIFY_EMAIL_DONE');
      // Comes after the server's check, so that the local user object picks up what has changed
      // there. In the opposite order it would still hold the old state.
      await reload(getUser());
    } catch (error) {
      // An address that is not proven yet is an ordinary outcome of pressing too early, so it gets
      // a plain message of its own. Everything else takes the path for server errors.
      if (isNotVerified(error)) knownError(t('client:auth.verifyEmail.emailNotVerified'));
      else handleServerError(error, 'VerifyEmail checkEmailVerification');
    }
    // Reached after a failure as well, because the catch does not throw again. The user may have
    // to check several times.
    setBusy(undefined);
  };

  const resendEmail = async () => {
    setBusy('resend');
    try {
      await sendVerificationMail(getUser());
      // Counted from getSyncTimestamp and not from the device's own time: a mail sent at 12:00:00
      // allows the next one at 12:01:00. It is set only once the sending has succeeded, so after a
      // failure the button can be pressed again right away. TimerText clears it when the time is
      // up.
      setResendAt(new Date(getSyncTimestamp().getTime() + MINUTE));
      Toast.success(t('client:auth.verifyEmail.newVerificationEmailSent'));
    } catch (error) {
      unknownError(error, 'VerifyEmail resendEmail');
    }
    setBusy(undefined);
  };

  // An element and not a string, so the address keeps its own style and colour inside the
  // translated sentence.
  const address = (
    <Text category="s1" color={light}>
      {firebase.auth().currentUser?.email}
    </Text>
  );
  // The presence of openOutbox changes three things together: the text, the additional outbox
  // button, and the check button, which becomes an outlined one beside it.
  return (
    <AuthScreen canLogout loading={!!busy}>
      <AuthTexts title={t('client:auth.verifyEmail.verifyYourEmail')}>
        {openOutbox
          ? t('client:auth.verifyEmail.almostThereLocally', { email: address })
          : t('client:auth.verifyEmail.almostThere', { email: address })}
      </AuthTexts>
      <AuthFormContainer style={layout.panel}>
        {openOutbox && <OutboxButton />}
        <Text textAlign="center">{t('client:auth.verifyEmail.onceYouDone')}</Text>
        <Button
          icon="email-outline"
          appearance={openOutbox && 'outline'}
          loading={busy === 'check'}
          // While it is busy itself it keeps the focus: it may have to be pressed again.
          disabled={busy === 'resend'}
          onPress={() => void checkEmailVerification()}
        >
          {t('client:auth.verifyEmail.iVerifiedMyEmail')}
        </Button>
        <HR marginHorizontal={0} />
        <Text category="p2" textAlign="center">
          {t('client:auth.verifyEmail.didntReceive')}
        </Text>
        <Button
          appearance="outline"
          icon="paper-plane-outline"
          loading={busy === 'resend'}
          disabled={!!busy || !!resendAt}
          onPress={() => void resendEmail()}
        >
          {t('client:auth.verifyEmail.resendVerificationEmail')}
        </Button>
        {resendAt && (
          <Text category="p2" status="info" textAlign="center">
            {t('client:auth.verifyEmail.youNeedToWait', {
              timer: (
                <TimerText
                  category="p2"
                  status="info"
                  date={resendAt}
                  onTimerEnded={() => setResendAt(undefined)}
                />
              ),
            })}
          </Text>
        )}
      </AuthFormContainer>
    </AuthScreen>
  );
}

const layout = StyleSheet.create({ panel: { gap: 12 } });
