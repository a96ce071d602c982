import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import type { CantAskToJoinReason } from '../../core/constants';
import { getShadow } from '../../core/layout';
import type { JoinRequest, Listing } from '../../data/app';
import { type TextName, useTranslation } from '../../i18n';
import { Text, useTheme, View } from '../../ui/kit';
import { FILLS, type Status } from '../../ui/kit/statusColors';
import type { StepName } from './chooseStep';
import { StepAskToJoin } from './StepAskToJoin';
import {
  StepAccepted,
  StepAcked,
  StepAskedToJoin,
  StepBlocked,
  StepCanceled,
  StepRejected,
  StepUnlisted,
} from './steps';
import { useAskingToJoinWorklowStep } from './useAskingToJoinWorklowStep';
import { WinningDie } from './WinningDie';

interface BodyProps {
  lfpId: string;
  reason?: CantAskToJoinReason;
  request?: JoinRequest;
}

interface StepLook {
  status: Status | 'hint';
  title?: TextName<'client:lookingForPlayers.askingToJoinSteps'>;
  draw?: (props: BodyProps) => ReactNode;
}

const withRequest = (draw: (request: JoinRequest) => ReactNode) => (props: BodyProps) =>
  props.request && draw(props.request);

const STEPS: Record<StepName, StepLook> = {
  ASK: {
    status: 'info',
    title: 'askToJoin',
    draw: ({ lfpId, reason }) => <StepAskToJoin lfpId={lfpId} reason={reason} />,
  },
  ASKED: {
    status: 'warning',
    title: 'askedToJoin',
    draw: withRequest(({ key }) => <StepAskedToJoin atjId={key} />),
  },
  ACCEPTED: {
    status: 'success',
    title: 'requestAccepted',
    draw: withRequest(({ key, campaignId, reply }) => (
      <StepAccepted atjId={key} campaignId={campaignId} reply={reply} />
    )),
  },
  REJECTED: {
    status: 'danger',
    title: 'requestRejected',
    draw: withRequest(({ key, reply }) => <StepRejected atjId={key} reply={reply} />),
  },
  UNLISTED: {
    status: 'hint',
    title: 'campaignUnlisted',
    draw: withRequest(({ key }) => <StepUnlisted atjId={key} />),
  },
  CANCELED: {
    status: 'hint',
    title: 'requestCanceled',
    draw: withRequest(request => <StepCanceled askingToJoin={request} />),
  },
  ACKED: {
    status: 'hint',
    title: 'waiting',
    draw: withRequest(request => <StepAcked askingToJoin={request} />),
  },
  BLOCKED: { status: 'danger', title: 'youBlocked', draw: () => <StepBlocked /> },
  BLOCKED_ME: { status: 'danger', title: 'blockedYou', draw: () => <StepBlocked /> },
  UNKNOWN: { status: 'hint' },
};

/** What the reader can do about a campaign now. */
export function LFPWorkflow({ lfpId, lfp }: { lfpId?: string; lfp?: Listing }) {
  const { t } = useTranslation();
  const theme = useTheme();
  const [step, meta] = useAskingToJoinWorklowStep(lfpId, lfp);
  if (!lfpId || !step || meta.loading) return null;

  const { status, title, draw } = STEPS[step.name];
  const hasTitle = !step.reason;
  const isHint = status === 'hint';
  const fill = isHint ? theme.textHintColor : theme[FILLS[status][0]];
  return (
    <View
      level="1"
      overflowVisible
      style={[layout.card, getShadow(), { borderColor: hasTitle ? fill : theme.backgroundBasicColor4 }]}
    >
      {step.name === 'ACCEPTED' && <WinningDie />}
      {hasTitle && (
        <View aria-live="polite" style={[layout.pill, { backgroundColor: fill }]}>
          <Text category="s2" color={isHint ? theme.backgroundBasicColor1 : theme.colorBasic100}>
            {title ? t(`client:lookingForPlayers.askingToJoinSteps.${title}`) : '--'}
          </Text>
        </View>
      )}
      {draw?.({ lfpId, ...step })}
    </View>
  );
}

const layout = StyleSheet.create({
  card: { margin: 12, marginTop: 22, padding: 14, paddingTop: 22, gap: 10, borderWidth: 1, borderRadius: 12 },
  pill: {
    position: 'absolute',
    top: -14,
    left: 14,
    height: 28,
    paddingHorizontal: 12,
    borderRadius: 14,
    justifyContent: 'center',
  },
});
