/*
 * Shows a form for a message to support and sends it with the place it was opened from. Route
 * params and the signed-in account give the first values; nobody needs to be signed in. While text
 * is unsent a guard watches over leaving the screen, and a successful send releases it before
 * going back.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import discord from '../../../common/assets/images/socials/discord.png';
import { useUnsentMessageGuard } from '../../app/navigation/unsavedChanges';
import { useAuthUser } from '../../core/cloud';
import { FIELD_LIMITS } from '../../core/constants';
import { unknownError } from '../../core/errors';
import { CONTACT_US } from '../../core/formRules';
import { openDiscordLink } from '../../core/links';
import { useNavigation } from '../../core/navigation';
import type { ScreenProps } from '../../core/routes';
import { useUserId } from '../../core/store';
import { Toast } from '../../core/toast';
import { useTranslation } from '../../i18n';
import { Button, Form, Screen, Text, View } from '../../ui/kit';
import { EMAIL_INPUT } from '../auth/emailInput';
import { type Feedback, sendFeedback } from './sendFeedback';

/** Community help, where the build names a place for it. */
function Community() {
  // `openDiscordLink` is itself absent in a build without such a place, and then nothing is
  // rendered.
  const { t } = useTranslation();
  if (!openDiscordLink) return null;
  return (
    <View style={layout.community}>
      <Text category="p2" appearance="hint" textAlign="center">
        {t('client:contactUs.considerDiscord')}
      </Text>
      <Button size="small" status="basic" iconImage={discord} onPress={() => void openDiscordLink?.()}>
        {t('client:contactUs.joinDiscord')}
      </Button>
    </View>
  );
}

/** To those who run the app, from anybody: also from who cannot get in. */
export function ContactUs({ route: { params } }: ScreenProps<'CONTACT_US'>) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  // Blanks alone do not count as text, so they do not arouse the guard.
  const [hasText, setHasText] = useState(false);
  const [isSending, setSending] = useState(false);
  const release = useUnsentMessageGuard(hasText, isSending);
  const account = useAuthUser();
  const userId = useUserId();
  // Without an account the address starts empty and the user types it. A missing context becomes
  // `APP_SETTINGS`.
  const initial: Partial<Feedback> = {
    email: account?.email ?? undefined,
    context: params?.context ?? 'APP_SETTINGS',
    campaign: params?.campaignId,
  };

  // The text still stands in the form after sending, so the guard must be released before
  // `goBack`. On a failure neither happens: the message stays, and the form can be sent again once
  // `isSending` is false.
  const onSubmit = async (feedback: Partial<Feedback>) => {
    setSending(true);
    try {
      // The cast relies on email and text being required fields and on `initial` having given the
      // context.
      await sendFeedback(feedback as Feedback);
      Toast.success(t('client:contactUs.messageSent'));
      release();
      navigation.goBack();
    } catch (error) {
      unknownError(error, 'ContactUs onSubmit');
    } finally {
      setSending(false);
    }
  };

  // After a reload the account comes later than the screen.
  if (userId && !account) return <Screen />;
  // The form is first mounted here, past the wait above, so a signed-in user's address is already
  // among its initial values. The limit of that field grows with the account: an address ten
  // characters over `FIELD_LIMITS.EMAIL` still fits whole, while a shorter one leaves the usual
  // limit.
  return (
    <Screen>
      <Form
        initialValues={initial}
        validateFields={CONTACT_US}
        onChange={({ text }) => setHasText(!!text?.trim())}
        onSubmit={onSubmit}
        disabled={isSending}
        contentPadding={20}
      >
        <Form.Input
          field="email"
          required
          label={t('client:formLabels.email')}
          // The account's own may be longer.
          maxLength={Math.max(FIELD_LIMITS.EMAIL, account?.email?.length ?? 0)}
          {...EMAIL_INPUT}
        />
        <Form.TextArea
          field="text"
          required
          label={t('client:contactUs.message')}
          maxLength={FIELD_LIMITS.FEEDBACK}
          dynamicHeight
          maxNumberOfLines={5}
          minHeight={100}
        />
        <Form.Submit icon="paper-plane-outline" loading={isSending} style={layout.submit}>
          {t('shared:common.send').toUpperCase()}
        </Form.Submit>
        <Community />
      </Form>
    </Screen>
  );
}

const layout = StyleSheet.create({
  submit: { marginTop: 12 },
  community: { alignItems: 'center', gap: 12, marginTop: 32 },
});
