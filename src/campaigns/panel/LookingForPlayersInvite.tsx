/*
 * Offers those who may edit a campaign's listing a box for finding new players: a button to list
 * it, or, once it is listed, buttons to edit the listing and to look through the requests. The
 * exported component decides whether there is a box at all and whether a wait before relisting is
 * still running; the inner one draws the buttons when no wait is running. The wait is compared
 * with the clock during rendering, so the timer asks for a new render when it ends.
 */
import { useReducer } from 'react';
import { StyleSheet } from 'react-native';
import { MAX_ATJ_BADGE } from '../../core/clientConstants';
import { getSyncTimestamp } from '../../core/clock';
import { useNavigation } from '../../core/navigation';
import { useAllAskedToJoinCount, useLookingForPlayers, useMobileConfirmed } from '../../data/app';
import { useTranslation } from '../../i18n';
import { useRequirePhoneToEnableLfp } from '../../messaging/listings/accessors';
import { checkIsLfpDisabledWaiting, getLfpDisabledEndAt } from '../../messaging/listings/rules';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { BadgeCounter, Button, Text, TimerText, useTheme, View } from '../../ui/kit';

function InviteEnabled({ isLFPEnabled, campaignId }: { isLFPEnabled: boolean; campaignId: string }) {
  const { t } = useTranslation();
  const theme = useTheme();
  const navigation = useNavigation();
  // The two phone facts are only read together: an unconfirmed number matters only where a
  // confirmed one is required.
  const mustConfirmPhone = useRequirePhoneToEnableLfp();
  const isPhoneConfirmed = useMobileConfirmed();
  // The default stands in until a count is there, so the button starts out disabled and the badge
  // still gets a number.
  const [requests = 0] = useAllAskedToJoinCount(campaignId, isLFPEnabled);

  const review = t('client:lookingForPlayers.invite.reviewRequests');

  // The same button serves listing and editing. With a phone required and not yet confirmed it
  // goes to verification, and the campaign's id travels along as listCampaignId; in the other
  // three combinations it goes straight to the listing's settings.
  const openListing = () =>
    mustConfirmPhone && !isPhoneConfirmed
      ? navigation.navigate('CAMPAIGN_SETTINGS_STACK', {
          screen: 'VERIFY_MOBILE_NUMBER',
          params: { listCampaignId: campaignId },
        })
      : navigation.navigate('CAMPAIGN_SETTINGS_STACK', {
          screen: 'CAMPAIGN_LFP_SETTINGS',
          params: { campaignId },
        });
  const openRequests = () =>
    navigation.navigate('ASKING_TO_JOIN_STACK', { screen: 'ASKING_TO_JOIN_LIST', params: { campaignId } });

  return (
    <>
      <Text category="c1" textAlign="center">
        {t(`client:lookingForPlayers.invite.${isLFPEnabled ? 'campaignIsListed' : 'youCanList'}`, {
          lookingForPlayers: <Text category="c2">{t('shared:terms.lookingForPlayers')}</Text>,
        })}
      </Text>
      <View row justify="space-evenly" mt={10} overflowVisible style={layout.buttons}>
        <Button size="tiny" onPress={openListing}>
          {t(`client:lookingForPlayers.invite.${isLFPEnabled ? 'editListing' : 'listCampaign'}`)}
        </Button>
        {isLFPEnabled && (
          <View overflowVisible>
            <Button
              size="tiny"
              status="basic"
              appearance="outline"
              disabled={!requests}
              accessibilityLabel={requests ? `${review}: ${requests}` : review}
              onPress={openRequests}
            >
              {review}
            </Button>
            <View aria-hidden pointerEvents="none" style={layout.requests}>
              <BadgeCounter counter={requests} max={MAX_ATJ_BADGE} color={theme.colorInfo500} />
            </View>
          </View>
        )}
      </View>
    </>
  );
}

interface Props {
  campaignId: string;
  membersIds?: readonly string[];
}

/** The owner's shortcut to new players: while there are none, and for as long as the campaign is listed. */
export function LookingForPlayersInvite({ campaignId, membersIds = [] }: Props) {
  const { t } = useTranslation();
  const canList = useCampaignPermissions(campaignId)[ACTIONS.CAMPAIGN.EDIT_LFP];
  // A hook may not be skipped, so a user without the right passes undefined here instead of the
  // id.
  const [listing] = useLookingForPlayers(canList ? campaignId : undefined);
  // The count itself is never read. Raising it makes React render again, and that render takes a
  // fresh timestamp, which is what lets the box change from the timer to the buttons.
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const isListed = !!listing?.enabled;
  // One member or none counts as having no players yet: one id shows the box, while two ids show
  // it only if the campaign is listed. This return has to stay below the hooks, since React needs
  // them called in the same order in each render.
  if (!canList || (membersIds.length > 1 && !isListed)) return null;
  // Holds the moment at which the wait ends, or a falsy value when no wait is running, so the one
  // variable both picks the branch below and feeds the timer.
  const end = checkIsLfpDisabledWaiting(listing, getSyncTimestamp()) && getLfpDisabledEndAt(listing);
  return (
    <View level="1" style={layout.box}>
      {end ? (
        <>
          <Text status="warning" textAlign="center">
            {t('client:campaign.settings.lfpUnlistedRecently')}
          </Text>
          <Text category="c1" textAlign="center" mt={4}>
            {t('client:campaign.settings.lfpRelistWait', {
              timer: <TimerText status="warning" category="c2" date={end} onTimerEnded={redraw} />,
            })}
          </Text>
        </>
      ) : (
        <InviteEnabled isLFPEnabled={isListed} campaignId={campaignId} />
      )}
    </View>
  );
}

const layout = StyleSheet.create({
  box: { margin: 10, padding: 12, borderRadius: 12 },
  buttons: { flexWrap: 'wrap', gap: 10 },
  requests: { position: 'absolute', top: -10, right: -10 },
});
