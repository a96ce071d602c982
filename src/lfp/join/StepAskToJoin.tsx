import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useUnsentMessageGuard } from '../../app/navigation/unsavedChanges';
import { logEvent } from '../../core/analytics';
import { callableLfpAskToJoin } from '../../core/callables';
import { type CantAskToJoinReason, FIELD_LIMITS, LFP_MAX_ASKING_TO_JOIN } from '../../core/constants';
import { Toast } from '../../core/toast';
import { type TextKey, useTranslation } from '../../i18n';
import { Button, Error, Input, Text, View } from '../../ui/kit';
import { useCall } from '../useCall';
import { StepText } from './pieces';

const REASONS: Record<CantAskToJoinReason, TextKey> = {
  OWNER: 'client:lookingForPlayers.askToJoin.youAreTheOwner',
  PLAYER: 'client:lookingForPlayers.askToJoin.alreadyMember',
  MAX_REACHED: 'client:lookingForPlayers.askToJoin.atjLimitReached',
};

/** From here on the limit is near enough to be counted down. */
const COUNTED_FROM = FIELD_LIMITS.ASKING_TO_JOIN_WHY - 100;

/** Milliseconds in which a second press on the listing's card lands here. */
const OPENING = 700;

function AskForm({ lfpId }: { lfpId: string }) {
  const { t } = useTranslation();
  const [why, setWhy] = useState('');
  const [isBusy, run] = useCall('StepAskToJoin send');
  const release = useUnsentMessageGuard(!!why.trim(), isBusy);
  const [openedAt] = useState(Date.now);
  const limit = FIELD_LIMITS.ASKING_TO_JOIN_WHY;
  const isTooLong = why.length > limit;
  const send = async () => {
    // Without a word, and before anybody could read what it is for: nobody meant it, and it could not be undone for a day.
    if (!why && Date.now() - openedAt < OPENING) return;
    await run(
      () => callableLfpAskToJoin({ lfpId, why }),
      () => {
        release();
        logEvent('ASK_TO_JOIN_ASKED');
        Toast.success(t('client:lookingForPlayers.askToJoin.requestSent'));
      },
    );
  };
  return (
    <>
      <Text category="p2">{t('client:lookingForPlayers.askingToJoinSteps.stepAskToJoin')}</Text>
      <View row align="flex-end" overflowVisible style={layout.row}>
        <View flex>
          <Input
            accessibilityLabel={t('client:lookingForPlayers.askingToJoinSteps.stepAskToJoin')}
            multiline
            dynamicHeight
            maxNumberOfLines={3}
            maxLength={limit}
            hideRemainingChars={why.length < COUNTED_FROM}
            disabled={isBusy}
            value={why}
            onChangeText={setWhy}
          />
        </View>
        <Button
          size="tiny"
          status="info"
          loading={isBusy}
          disabled={isBusy || isTooLong}
          onPress={() => void send()}
          style={layout.send}
        >
          {t('shared:common.send').toUpperCase()}
        </Button>
      </View>
      <Error error={isTooLong ? t('client:constraints.tooLong', { limit }) : undefined} />
    </>
  );
}

export function StepAskToJoin({ lfpId, reason }: { lfpId: string; reason?: CantAskToJoinReason }) {
  const { t } = useTranslation();
  if (!reason) return <AskForm lfpId={lfpId} />;
  return <StepText>{t(REASONS[reason], { maxAtj: LFP_MAX_ASKING_TO_JOIN })}</StepText>;
}

const layout = StyleSheet.create({
  row: { gap: 10 },
  send: { minHeight: 44, paddingHorizontal: 14 },
});
