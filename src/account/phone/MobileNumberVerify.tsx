/*
 * Links a phone number to the account in two steps and picks the form for the current one. Until a
 * code has been sent, the number form is shown; the stored result of sending switches to the code
 * form. Both steps share one loading flag and one way of handling errors. On the web a notice
 * takes the place of both forms.
 */
import { useState } from 'react';
import { logEvent } from '../../core/analytics';
import { callablePhoneNumberCheck, callablePhoneNumberConfirm } from '../../core/callables';
import { isWeb } from '../../core/env';
import { useNavigation } from '../../core/navigation';
import type { ScreenProps } from '../../core/routes';
import { handleServerError } from '../../core/serverErrors';
import { Toast } from '../../core/toast';
import { useTranslation } from '../../i18n';
import { DataHandlerView } from '../../ui/data-handler';
import { Screen } from '../../ui/kit';
import { ConfirmCodeForm } from './ConfirmCodeForm';
import { getCallingCode } from './countries';
import { provePhoneNumber, sendPhoneCode } from './phoneProof';
import { type NumberValues, VerifyNumberForm } from './VerifyNumberForm';

/**
 * What the second step needs from the first. The number goes to the proof without spaces or
 * brackets, while shown is only for reading. The verification id ties the typed code to the
 * message that was sent.
 */
interface Sent {
  verificationId: string;
  number: string;
  shown: string;
}

/** A browser has no way to ask for the code. */
function MobileOnlyWarning() {
  const { t } = useTranslation();
  return (
    <DataHandlerView
      customProps={{
        emptyTitle: t('client:settings.phoneNumber.confirmOnMobileOnlyWarning'),
        emptyText: '',
        emptyIconName: 'stop',
        emptyIconPack: 'Octicons',
      }}
    />
  );
}

/** Two steps: the number, then the code that was sent there. */
function useVerification(onVerified: () => void) {
  const { t } = useTranslation();
  const [loading, setLoading] = useState(false);
  const [sent, setSent] = useState<Sent>();

  /** True keeps the form busy: the screen leaves. */
  const run = async (context: string, step: () => Promise<boolean>) => {
    // A step that returns true leaves before the flag is reset, so the form can't be sent again
    // while the screen changes. False and a handled error both fall through to the reset.
    setLoading(true);
    try {
      if (await step()) return;
    } catch (error) {
      handleServerError(error, context);
    }
    setLoading(false);
  };

  // With the calling code +1 and the digits 5550100, number is +15550100 and shown is (+1)
  // 5550100.
  const sendCode = ({ code, number: digits }: NumberValues) =>
    run('VerifyMobileNumber verifyPhoneNumber', async () => {
      const callingCode = getCallingCode(code);
      const number = `${callingCode}${digits}`;
      const available = await callablePhoneNumberCheck({ number });
      logEvent('MOBILE_PRHONE_CHECK', { available });
      // Asked before sending, so that no message goes to a number that can't be linked.
      if (!available) {
        Toast.error(t('client:settings.phoneNumber.notAvailable'));
        return false;
      }
      const verificationId = await sendPhoneCode(number);
      // Without an id there is nothing to check a code against, so the number form stays.
      if (!verificationId) return false;
      logEvent('MOBILE_PRHONE_VERIFY');
      setSent({ verificationId, number, shown: `(${callingCode}) ${digits}` });
      return false;
    });

  const verifyCode = (code: string) =>
    run('VerifyMobileNumber verifyCode', async () => {
      // The code form appears only once sent is set; the check also tells the compiler so.
      if (!sent) return false;
      // The proof must come first: the confirmation is given no number and relies on what was
      // proved before it.
      await provePhoneNumber(sent.number, sent.verificationId, code);
      await callablePhoneNumberConfirm();
      logEvent('MOBILE_PRHONE_CONFIRM');
      Toast.success(t('client:settings.phoneNumber.phoneNumberVerified'));
      onVerified();
      return true;
    });

  return { loading, sent, sendCode, verifyCode };
}

export function MobileNumberVerify({ route: { params } }: ScreenProps<'VERIFY_MOBILE_NUMBER'>) {
  const navigation = useNavigation();
  const campaignId = params?.listCampaignId;
  // Coming from a campaign's player search, its settings take the place of this screen, so going
  // back from there doesn't lead here again.
  const { loading, sent, sendCode, verifyCode } = useVerification(() => {
    if (campaignId) navigation.replace('CAMPAIGN_LFP_SETTINGS', { campaignId });
    else navigation.goBack();
  });
  return (
    <Screen>
      {isWeb ? (
        <MobileOnlyWarning />
      ) : sent ? (
        <ConfirmCodeForm number={sent.shown} loading={loading} onSubmit={code => void verifyCode(code)} />
      ) : (
        <VerifyNumberForm loading={loading} onSubmit={values => void sendCode(values)} />
      )}
    </Screen>
  );
}
