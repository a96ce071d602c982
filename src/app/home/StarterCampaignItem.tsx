/*
 * Turns one found listing into a `CampaignCard`, with the player slots as a badge on its picture.
 * The user's pending requests decide the wording of the button, while a press opens the details of
 * the listing in either case.
 */
import { StyleSheet } from 'react-native';
import { logEvent } from '../../core/analytics';
import type { FoundListing } from '../../core/callables';
import { getReachableUrl } from '../../core/cloud';
import { useNavigation } from '../../core/navigation';
import { usePendingAskingToJoin } from '../../data/app';
import { useTranslation } from '../../i18n';
import { rememberPressedListing } from '../../messaging/listings/pressedListing';
import { LFPBadgePlayerSlots } from '../../ui/listings';
import { CampaignCard } from './CampaignCard';

/** A listing for newcomers. */
export function StarterCampaignItem({ item }: { item: FoundListing }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [requests] = usePendingAskingToJoin();
  // The defaults cover absent fields, as the card needs a string for its name and
  // `getReachableUrl` is given one.
  const { key, name = '', description, avatarUrl = '', membersCount, playerSlots } = item;
  // Undefined until the requests are there, which reads as "not asked yet" on the button.
  const hasAsked = requests?.some(({ campaignId }) => campaignId === key);
  // The whole listing is remembered before the navigation, since the route itself carries no more
  // than its key.
  const open = () => {
    rememberPressedListing(item);
    navigation.navigate('LOOKING_FOR_PLAYERS_DETAILS_STACK', {
      screen: 'LOOKING_FOR_PLAYERS_DETAILS',
      params: { lfpId: key },
    });
    logEvent('WELCOME_LFP_STARTER_DETAILS');
  };
  return (
    <CampaignCard
      name={name}
      description={description}
      picture={{ uri: getReachableUrl(avatarUrl) }}
      badge={
        <LFPBadgePlayerSlots membersCount={membersCount} playerSlots={playerSlots} style={layout.slots} />
      }
      button={t(
        `client:lookingForPlayers.askingToJoinSteps.${hasAsked ? 'askedToJoin' : 'askToJoin'}`,
      ).toUpperCase()}
      onPress={open}
    />
  );
}

const layout = StyleSheet.create({ slots: { position: 'absolute', right: 5, bottom: 5 } });
