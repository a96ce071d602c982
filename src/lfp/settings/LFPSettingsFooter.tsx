/*
 * Shows how a listing stands and, under that, the buttons that fit. `drawState` and `drawButtons`
 * read the same values, worked out anew at each render from the listing, the time and the user's
 * limit. Nothing is saved here: a press goes to a callback of the parent, and `saving` puts a
 * spinner in place of the buttons, so no second action can be started from here meanwhile.
 */
import { type ReactNode, useReducer } from 'react';
import { StyleSheet } from 'react-native';
import { getSyncTimestamp } from '../../core/clock';
import { LFP_MAX_CAMPAIGNS } from '../../core/constants';
import type { Listing } from '../../data/app';
import { useTranslation } from '../../i18n';
import { useLookingForPlayersLimitReached } from '../../messaging/listings/accessors';
import { checkIsLfpDisabledWaiting, getLfpDisabledEndAt } from '../../messaging/listings/rules';
import { Button, Icon, Spinner, Text, TimerText, useTheme, View } from '../../ui/kit';

interface Props {
  /**
   * Undefined when nothing is stored for the campaign, which counts as not listed.
   */
  lfp?: Listing;
  onList: () => void;
  onDraft: () => void;
  onUpdate: () => void;
  onUnlist: () => void;
  saving: boolean;
}

function Line({ icon, color, children }: { icon: string; color: string; children: ReactNode }) {
  return (
    <View row center style={layout.line}>
      <Icon name={icon} size={18} fill={color} />
      <Text category="c1" color={color} style={layout.text}>
        {children}
      </Text>
    </View>
  );
}

/** What can be done with a listing, and above it how it stands. */
export function LFPSettingsFooter({ lfp, onList, onDraft, onUpdate, onUnlist, saving }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const isLimitReached = useLookingForPlayersLimitReached();
  // The count is never read. Raising it renders the footer again when the timer ends, so that
  // `waitEnd` is worked out with the new time; otherwise the list button would stay hidden until
  // something else caused a render.
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const isListed = !!lfp?.enabled;
  // Falsy outside a wait, otherwise the moment to which the timer counts down.
  const waitEnd = checkIsLfpDisabledWaiting(lfp, getSyncTimestamp()) && getLfpDisabledEndAt(lfp);

  const drawState = () => {
    // The wait goes before the limit: where both hold, the user sees the timer.
    if (waitEnd) {
      return (
        <>
          <Line icon="clock-outline" color={theme.textWarningColor}>
            {t('client:campaign.settings.lfpUnlistedRecently')}
          </Line>
          <Text category="c1" textAlign="center">
            {t('client:campaign.settings.lfpRelistWait', {
              timer: <TimerText status="warning" category="c2" date={waitEnd} onTimerEnded={redraw} />,
            })}
          </Text>
        </>
      );
    }
    if (isListed) {
      return (
        <Line icon="checkmark-circle-2" color={theme.textSuccessColor}>
          {t('client:lookingForPlayers.edit.listedAsLfp')}
        </Line>
      );
    }
    // A listed campaign does not get here, so the limit is mentioned only where it stands in the
    // way.
    return isLimitReached ? (
      <Line icon="info-outline" color={theme.textWarningColor}>
        {t('client:lookingForPlayers.edit.limitReached', { maxCampaigns: LFP_MAX_CAMPAIGNS })}
      </Line>
    ) : null;
  };

  const drawButtons = () => {
    // The limit plays no part here: somebody who has reached it can still update or unlist what is
    // listed.
    if (isListed) {
      return (
        <>
          <Button appearance="outline" status="danger" onPress={onUnlist} style={layout.button}>
            {t('client:lookingForPlayers.edit.unlistCampaignButton')}
          </Button>
          <Button onPress={onUpdate} style={layout.button}>
            {t('client:lookingForPlayers.edit.updateListing')}
          </Button>
        </>
      );
    }
    // A draft can be saved during the wait and at the limit alike. The wait removes the list
    // button, while the limit only disables it.
    return (
      <>
        <Button appearance="outline" status="basic" onPress={onDraft} style={layout.button}>
          {t('client:lookingForPlayers.edit.saveDraft')}
        </Button>
        {!waitEnd && (
          <Button disabled={isLimitReached} onPress={onList} style={layout.button}>
            {t('client:lookingForPlayers.edit.listCampaignButton')}
          </Button>
        )}
      </>
    );
  };

  return (
    <View level="1" style={[layout.footer, { borderColor: theme.backgroundBasicColor4 }]}>
      {drawState()}
      <View row center style={layout.buttons}>
        {saving ? <Spinner size="small" /> : drawButtons()}
      </View>
    </View>
  );
}

/**
 * `minHeight` keeps the row from shrinking to the small spinner during a save.
 */
const layout = StyleSheet.create({
  footer: { padding: 12, gap: 10, borderTopWidth: 1 },
  line: { gap: 8 },
  text: { flexShrink: 1 },
  buttons: { gap: 10, minHeight: 44 },
  button: { flex: 1, paddingHorizontal: 8 },
});
