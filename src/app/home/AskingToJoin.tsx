/*
 * Shows the user's pending requests to join on the home screen, each as a row that leads to the
 * details of its listing. The requests come from one hook in the parent, and each row gets its own
 * and needs no further query here. On a large screen the rows stand side by side, otherwise one
 * below another.
 */
import { StyleSheet } from 'react-native';
import { logEvent } from '../../core/analytics';
import { useNavigation } from '../../core/navigation';
import { type JoinRequest, usePendingAskingToJoin } from '../../data/app';
import { useTranslation } from '../../i18n';
import { AvatarCampaign } from '../../ui/avatar';
import { Icon, ListItem, useIsLargeScreen, View } from '../../ui/kit';
import { LFPDescription } from '../../ui/listings';
import { showInterstitialAd } from '../ads';
import { WelcomeSection } from './WelcomeSection';

/** The user's own requests that wait for an answer, or whose answer waits for the user. */
export function AskingToJoin() {
  const { t } = useTranslation();
  const isLarge = useIsLargeScreen();
  const [requests] = usePendingAskingToJoin();
  // Without requests, or before they are known, the whole section is left out, heading included.
  if (!requests?.length) return null;
  return (
    <WelcomeSection
      title={t('client:lookingForPlayers.askingToJoinSteps.askedToJoin')}
      description={t('client:welcome.askedToJoinDesc')}
    >
      <View row={isLarge} style={isLarge && layout.beside}>
        {requests.map(request => (
          <Request key={request.key} request={request} />
        ))}
      </View>
    </WelcomeSection>
  );
}

function Request({ request }: { request: JoinRequest }) {
  const navigation = useNavigation();
  const isLarge = useIsLargeScreen();
  // The request's own key and the campaign's id together address the details screen.
  const { key: atjId, campaignId: lfpId = '', lfp } = request;
  const open = () => {
    // The navigation is handed over as a callback, so showInterstitialAd decides when it happens.
    // The event below is logged without waiting for it.
    showInterstitialAd(() =>
      navigation.navigate('LOOKING_FOR_PLAYERS_DETAILS_STACK', {
        screen: 'LOOKING_FOR_PLAYERS_DETAILS',
        params: { lfpId, atjId },
      }),
    );
    logEvent('WELCOME_ASKING_TO_JOIN');
  };
  return (
    <ListItem
      onPress={open}
      style={isLarge && layout.share}
      left={
        <View mr={10}>
          <AvatarCampaign campaign={lfp ?? {}} />
        </View>
      }
      title={lfp?.name}
      titleNumberOfLines={1}
      description={<LFPDescription atj={request} />}
      right={<Icon name="more-horizontal" />}
    />
  );
}

/**
 * In a row 1000 wide the padding leaves 990: three shares of 300 take 900, and the remaining 90 is
 * divided so that each becomes 330. A fourth would need 1200 and wraps.
 */
const layout = StyleSheet.create({
  // Three fit beside one another; more begin a new line.
  beside: { flexWrap: 'wrap', paddingHorizontal: 5 },
  share: { flexGrow: 1, flexBasis: 300 },
});
