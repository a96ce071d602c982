/*
 * Lists the members of a campaign by name, under two buttons for adding people and for inviting
 * them by link. The ids come from the caller; the user records are fetched here and passed through
 * a handler that covers loading and emptiness before the rows are drawn. Roles are worked out per
 * row by comparing the user's key with the owner and looking it up among the co-GMs, so the
 * records themselves need not carry them.
 */
import sortBy from 'lodash/sortBy';
import { StyleSheet } from 'react-native';
import emptyMembers from '../../../common/assets/images/empty/members.png';
import { MAX_VALUES } from '../../core/constants';
import { useNavigation } from '../../core/navigation';
import type { Flags } from '../../core/records/stored';
import { useUsersList } from '../../data/app';
import { useTranslation } from '../../i18n';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { DataHandlerView } from '../../ui/data-handler';
import { Button, FlatList, RowWalk, View } from '../../ui/kit';
import { walkedRow } from '../../ui/kit/walkRows';
import { PeopleShapes } from '../RowShapes';
import { MemberItem } from './MemberItem';

interface Props {
  campaignId: string;
  membersIds: readonly string[];
}

/**
 * Both buttons need the right to invite, and stay visible but disabled without it.
 */
function HeaderButtons({ campaignId, membersIds }: Props) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const canInvite = useCampaignPermissions(campaignId)[ACTIONS.CAMPAIGN.INVITE_MEMBER];
  // Counts the ids and not the loaded users, so it is right before the records arrive. A full
  // campaign blocks adding, while the link stays available. At exactly the maximum the campaign
  // already counts as full.
  const isFull = membersIds.length >= MAX_VALUES.MEMBERS_PER_CAMPAIGN;
  // Takes the screen first and returns the press handler, so calling it during rendering navigates
  // nowhere yet. The union limits it to the two screens that take just the campaign's id.
  const open = (screen: 'CAMPAIGN_ADD_MEMBERS' | 'CAMPAIGN_INVITE_LINK') => () =>
    navigation.navigate('ROOT_MODAL_STACK', { screen, params: { campaignId } });
  return (
    <View row ph={10} pb={8} style={layout.buttons}>
      <Button
        size="tiny"
        status="info"
        icon="person-add-outline"
        disabled={!canInvite || isFull}
        onPress={open('CAMPAIGN_ADD_MEMBERS')}
        style={layout.button}
      >
        {t('shared:common.add').toUpperCase()}
      </Button>
      <Button
        size="tiny"
        status="info"
        icon="link-2-outline"
        disabled={!canInvite}
        onPress={open('CAMPAIGN_INVITE_LINK')}
        style={layout.button}
      >
        {t('shared:common.invite').toUpperCase()}
      </Button>
    </View>
  );
}

interface ListProps extends Props {
  owner?: string;
  coGMs?: Flags;
}

/**
 * The rows are ordered by lodash's sortBy, which returns a new array and leaves the fetched one
 * alone. It compares plain strings, so capitals come before small letters: “Zed” stands above
 * “ann”.
 */
export function MembersList({ owner, coGMs, membersIds, campaignId }: ListProps) {
  const { t } = useTranslation();
  // While loading, an empty array only means that nobody has arrived yet, so undefined is handed
  // on in its place and the empty drawing is kept for a campaign that really has no members to
  // show. Once the first users are there, they are shown even if others are still loading.
  const [users, meta] = useUsersList(membersIds);
  return (
    <>
      <HeaderButtons campaignId={campaignId} membersIds={membersIds} />
      <DataHandlerView
        data={meta.loading && !users.length ? undefined : users}
        meta={meta}
        loadingView={PeopleShapes}
        customProps={{
          emptyDrawing: emptyMembers,
          emptyTitle: t('client:campaign.membersList.emptyTitle'),
          emptyText: t('client:campaign.membersList.emptyText'),
        }}
      >
        <RowWalk name={t('client:campaign.membersList.title')}>
          <FlatList
            flex
            data={sortBy(users, 'name')}
            keyExtractor={({ key }) => key}
            renderItem={({ item }) => (
              <View {...walkedRow}>
                <MemberItem
                  user={item}
                  isOwner={item.key === owner}
                  isCoGM={!!coGMs?.[item.key]}
                  campaignId={campaignId}
                />
              </View>
            )}
          />
        </RowWalk>
      </DataHandlerView>
    </>
  );
}

// At the top there is room for the buttons' focus rings, which the tab would cut off.
const layout = StyleSheet.create({ buttons: { gap: 10, paddingTop: 4 }, button: { flex: 1 } });
