/*
 * Draws the panel that belongs to one campaign: a header with avatar, name and action buttons, a
 * warning when the campaign is deleted, the tabs with its characters and members, and an
 * invitation to look for players. The campaign's record is read once in `CampaignDetails` and
 * passed down. It may be undefined for a while, and the header then shows a placeholder without
 * buttons. The user's permission to edit decides between the GM's and the member's buttons.
 */
import { StyleSheet } from 'react-native';
import { AdBanner } from '../../app/ads';
import { useDrawerKeyboardController } from '../../app/navigation';
import { isWeb } from '../../core/env';
import { SECOND } from '../../core/time';
import { useCampaign } from '../../data/app';
import type { Campaign } from '../../data/app/records';
import { checkCampaignIsDeleted } from '../../messaging/chats/campaigns';
import { useLoadingChatList } from '../../messaging/loaders/loadingChatList';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { AvatarCampaign } from '../../ui/avatar';
import { ReadOnlyWarning } from '../../ui/campaigns';
import { type MenuButton, MenuButtons, SafeAreaView, Text, useTheme, View } from '../../ui/kit';
import { useIsDrawerNarrow } from '../../ui/kit/largeScreen';
import { useLasting } from '../../ui/useLasting';
import { CampaignDetailsList } from './CampaignDetailsList';
import { LookingForPlayersInvite } from './LookingForPlayersInvite';
import { useGMActionButtons, useMemberActionButtons } from './useActionButtons';

interface Props {
  campaignId: string;
  /** Not before this device has it. */
  campaign?: Campaign;
}

/** Without initials. */
const UNKNOWN = { name: '' };
/**
 * One shared array, so that the buttons do not get a new empty one at each render.
 */
const NONE: MenuButton[] = [];

function CampaignPanelHeader({ campaignId, campaign }: Props) {
  const { colorBasicTransparent200: shape } = useTheme();
  const canEdit = useCampaignPermissions(campaignId)[ACTIONS.CAMPAIGN.EDIT];
  // Both sets of buttons are made whoever the user is, since hooks must run in the same order at
  // each render. The choice between them is made only below.
  const forGM = useGMActionButtons(campaignId);
  const isNarrow = useIsDrawerNarrow();
  const forMember = useMemberActionButtons(campaignId);
  // Without a record the avatar gets an empty name and a plain colour, and the title a single
  // space in place of the name. The title takes the role of a header only once there is a name to
  // read out.
  return (
    <View row align="center" style={layout.header}>
      {!isNarrow && (
        <AvatarCampaign size="large" campaign={campaign ?? UNKNOWN} {...(!campaign && { color: shape })} />
      )}
      <MenuButtons
        flex
        // Until it is known whose they are, they would move away from under the finger.
        buttons={campaign ? (canEdit ? forGM : forMember) : NONE}
        defaultTitle={
          <Text
            category="label"
            accessibilityRole={campaign && 'header'}
            isTitle
            numberOfLines={1}
            style={layout.name}
          >
            {campaign?.name ?? ' '}
          </Text>
        }
      />
    </View>
  );
}

/** What a campaign's chat is about, at its right side. */
export function CampaignDetails({ campaignId = '' }: { campaignId?: string }) {
  useDrawerKeyboardController();
  const [campaign] = useCampaign(campaignId);
  const isReadOnly = checkCampaignIsDeleted(campaign);
  // While the list still loads, an absent campaign may yet arrive, so that time does not count
  // towards it being missing.
  const isListLoading = useLoadingChatList();
  // It is closed to the user, or gone: its buttons would lead nowhere.
  const isMissing = useLasting(!campaign && !isListLoading, 4 * SECOND);
  // The list is keyed by the campaign: going to another one mounts it anew, so the chosen tab and
  // the typed search do not carry over.
  return (
    <SafeAreaView style={layout.drawer}>
      {!isMissing && <CampaignPanelHeader campaignId={campaignId} campaign={campaign} />}
      {isReadOnly && (
        <View center mh={10} mb={6}>
          <ReadOnlyWarning />
        </View>
      )}
      <CampaignDetailsList key={campaignId} campaignId={campaignId} campaign={campaign} />
      <LookingForPlayersInvite campaignId={campaignId} membersIds={campaign?.membersArray} />
      {isWeb && <AdBanner center />}
    </SafeAreaView>
  );
}

const layout = StyleSheet.create({
  // Its other side is no edge of the screen.
  drawer: { flex: 1, paddingLeft: 0 },
  header: { padding: 12, paddingLeft: 15, gap: 10 },
  name: { fontSize: 17, lineHeight: 22 },
});
