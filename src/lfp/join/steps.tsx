/*
 * Draws the stages of a request to join: waiting for an answer, accepted, rejected, unlisted,
 * waiting out a pause, or blocked. The pieces are handed what they show and don't decide which of
 * them is due. Their buttons send a callable through `useCall`, whose busy flag disables the
 * button meanwhile. Withdrawing asks for confirmation first, while the three outcomes share one OK
 * button that acknowledges and then leaves the screen.
 */
import { StyleSheet } from 'react-native';
import { navigateToChat } from '../../app/navigation';
import { logEvent } from '../../core/analytics';
import { callableLfpAckAskToJoin, callableLfpCancelAskToJoin } from '../../core/callables';
import { CHAT_TYPES } from '../../core/chatEnums';
import { LFP_DONE_WAIT_MINUTES } from '../../core/constants';
import { useIsMountedRef } from '../../core/hooks';
import { useNavigation } from '../../core/navigation';
import { Toast } from '../../core/toast';
import type { JoinRequest } from '../../data/app';
import { useTranslation } from '../../i18n';
import { getAtjDoneEndAt } from '../../messaging/listings/rules';
import { Button, TimerText } from '../../ui/kit';
import { confirm } from '../../ui/modal';
import { useCall } from '../useCall';
import { ReplyText, StepText } from './pieces';

export function StepAskedToJoin({ atjId }: { atjId: string }) {
  const { t } = useTranslation();
  // A ref, since the question can outlast this step: `onConfirm` has to read the state at the
  // moment of the press, not that of the render which opened the question.
  const isMounted = useIsMountedRef();
  const [isBusy, run] = useCall('StepAskedToJoin cancel');
  // Called only once the user has confirmed. The button stays busy after the call too, so that a
  // second withdrawal can't be sent before this step gives way to the next.
  const cancel = () =>
    run(
      () => callableLfpCancelAskToJoin({ atjId }),
      () => {
        logEvent('ASK_TO_JOIN_CANCELED');
        Toast.success(t('client:lookingForPlayers.cancelRequest.canceled'));
      },
      // The next step is on its way.
      { staysBusy: true },
    );
  // Tells the wait in whole hours, rounded up so that it is not announced too short: 90 minutes
  // would read as 2 hours.
  const ask = () =>
    confirm({
      title: t('client:lookingForPlayers.cancelRequest.title'),
      message: t('client:lookingForPlayers.cancelRequest.message', {
        hours: Math.ceil(LFP_DONE_WAIT_MINUTES / 60),
      }),
      confirmText: t('client:lookingForPlayers.cancelRequest.confirm'),
      destructive: true,
      cancelText: t('client:lookingForPlayers.cancelRequest.cancel'),
      onConfirm: () => {
        // Answered while the question stood: the answer shows below it.
        if (isMounted.current) void cancel();
      },
    });
  return (
    <>
      <StepText>{t('client:lookingForPlayers.askingToJoinSteps.stepAskedToJoin')}</StepText>
      <Button
        size="tiny"
        status="danger"
        appearance="outline"
        loading={isBusy}
        disabled={isBusy}
        onPress={ask}
        style={layout.action}
      >
        {t('client:lookingForPlayers.askingToJoinSteps.cancelRequest')}
      </Button>
    </>
  );
}

/** The user has seen the outcome. */
function OkButton({ atjId, onSeen }: { atjId: string; onSeen?: () => void }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [isBusy, run] = useCall('LFPWorkflow acknowledge');
  const acknowledge = () =>
    run(
      () => callableLfpAckAskToJoin({ atjId }),
      () => {
        // Logged before the check of focus, so the acknowledgement counts also for those who have
        // left the screen.
        logEvent('ASK_TO_JOIN_ACKED');
        // Who has gone elsewhere meanwhile stays there.
        if (!navigation.isFocused()) return;
        // The order matters: this screen closes first, then `onSeen` may open another. The other
        // way round, going back could close the chat that `StepAccepted` has just opened.
        navigation.goBack();
        onSeen?.();
      },
    );
  return (
    <Button
      size="tiny"
      status="info"
      icon="checkmark-outline"
      loading={isBusy}
      disabled={isBusy}
      onPress={() => void acknowledge()}
      style={layout.action}
    >
      {t('shared:common.ok')}
    </Button>
  );
}

interface AcceptedProps {
  atjId: string;
  /**
   * Needed only for opening the campaign's chat after OK; the acknowledgement goes by `atjId`.
   */
  campaignId?: string;
  reply?: string;
}

export function StepAccepted({ atjId, campaignId, reply }: AcceptedProps) {
  const { t } = useTranslation();
  return (
    <>
      <StepText>{t('client:lookingForPlayers.askingToJoinSteps.stepAccepted')}</StepText>
      <ReplyText reply={reply} />
      <OkButton atjId={atjId} onSeen={() => navigateToChat(CHAT_TYPES.CAMPAIGN, campaignId)} />
    </>
  );
}

/**
 * An empty reply is treated like a missing one: it picks the sentence without a reason, and
 * `ReplyText` draws nothing below it.
 */
export function StepRejected({ atjId, reply }: { atjId: string; reply?: string }) {
  const { t } = useTranslation();
  return (
    <>
      <StepText>
        {t(
          `client:lookingForPlayers.askingToJoinSteps.${reply ? 'stepRejectedWithReason' : 'stepRejectedNoReason'}`,
        )}
      </StepText>
      <ReplyText reply={reply} />
      <OkButton atjId={atjId} />
    </>
  );
}

export function StepUnlisted({ atjId }: { atjId: string }) {
  return (
    <>
      <StepText>{useTranslation().t('client:lookingForPlayers.askingToJoinSteps.stepUnlisted')}</StepText>
      <OkButton atjId={atjId} />
    </>
  );
}

/**
 * The two pauses differ only in their sentence. The running timer is handed to the translation as
 * its `timer` value, so a translated sentence without that place would show no countdown.
 */
function Wait({ text, askingToJoin }: { text: 'stepCanceled' | 'stepAcked'; askingToJoin: JoinRequest }) {
  const { t } = useTranslation();
  // Where there is no end, the timer gets the date 0 instead of an empty value.
  const end = getAtjDoneEndAt(askingToJoin);
  return (
    <StepText>
      {t(`client:lookingForPlayers.askingToJoinSteps.${text}`, {
        timer: <TimerText category="p2" date={end || 0} />,
      })}
    </StepText>
  );
}

export const StepCanceled = (props: { askingToJoin: JoinRequest }) => <Wait text="stepCanceled" {...props} />;
export const StepAcked = (props: { askingToJoin: JoinRequest }) => <Wait text="stepAcked" {...props} />;

export const StepBlocked = () => (
  <StepText>{useTranslation().t('client:lookingForPlayers.askingToJoinSteps.stepBlocked')}</StepText>
);

const layout = StyleSheet.create({
  action: { alignSelf: 'center', minHeight: 32, paddingHorizontal: 16 },
});
