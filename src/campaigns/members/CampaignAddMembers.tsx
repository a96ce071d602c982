import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useHeaderTitleOptions, useUnsavedChangesHeader } from '../../app/navigation/headerOptions';
import { logEvent } from '../../core/analytics';
import { callableMembersAdd } from '../../core/callables';
import { MAX_VALUES } from '../../core/constants';
import { useNavigation } from '../../core/navigation';
import type { ScreenProps } from '../../core/routes';
import { handleServerError } from '../../core/serverErrors';
import { Toast } from '../../core/toast';
import { useCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { DataHandlerView } from '../../ui/data-handler';
import { Icon, Input, Screen, Text, View } from '../../ui/kit';
import { canHover } from '../../ui/kit/pointer';
import { setAppLoading } from '../../ui/modal';
import { ContactsList } from './ContactsList';
import { SelectedPlayersList } from './SelectedPlayersList';
import { SubmitSearch } from './SubmitSearch';
import { useChatContacts } from './useChatContacts';
import { useSelection } from './useSelection';
import { useUserSearch } from './useUserSearch';

const { MEMBERS_PER_CAMPAIGN } = MAX_VALUES;
const NOBODY: string[] = [];

/** Where the owner picks users, from their private chats or by user name, and adds them all at once. */
export function CampaignAddMembers({
  route: {
    params: { campaignId },
  },
}: ScreenProps<'CAMPAIGN_ADD_MEMBERS'>) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [campaign, campaignMeta] = useCampaign(campaignId);
  const members = campaign?.membersArray ?? NOBODY;
  const freePlaces = Math.max(0, MEMBERS_PER_CAMPAIGN - members.length);
  const { selected, lastAdded, select, toggle } = useSelection();
  const isFull = selected.length >= freePlaces;

  const [search, setSearch] = useState('');
  const [contacts, meta] = useChatContacts(search);
  const { searching, submit } = useUserSearch({ search, setSearch, contacts, members, isFull, select });

  const [saving, setSaving] = useState(false);
  const onAddMembers = async (release: () => void, leave: () => void = navigation.goBack) => {
    const showDone = setAppLoading(t('client:campaign.addMembers.addingMembers'));
    setSaving(true);
    try {
      await callableMembersAdd({ membersIds: selected, campaignId });
      logEvent('MEMBER_ADDED');
      Toast.success(t('client:campaign.addMembers.addedToCampaign'));
      release();
      leave();
    } catch (error) {
      handleServerError(error, 'CampaignAddMembers onAddMembers');
    } finally {
      setSaving(false);
      showDone();
    }
  };
  useUnsavedChangesHeader(onAddMembers, selected.length > 0, {
    saving,
    label: t('shared:common.add').toUpperCase(),
  });
  useHeaderTitleOptions(
    t('client:campaign.addMembers.title'),
    campaign
      ? t('client:campaign.addMembers.subtitle', {
          membersSize: members.length,
          membersPerCampaign: MEMBERS_PER_CAMPAIGN,
        })
      : ' ',
  );

  return (
    <Screen>
      <DataHandlerView data={campaign} meta={campaignMeta}>
        <View ph={15} style={layout.search}>
          <Input
            value={search}
            onChangeText={setSearch}
            placeholder={t('shared:common.search')}
            accessibilityLabel={t('shared:common.search')}
            autoFocus={canHover()}
            autoCorrect={false}
            autoCapitalize="none"
            returnKeyType="done"
            blurOnSubmit={false}
            onSubmitEditing={() => void submit()}
            accessoryRight={
              contacts.length <= 1 ? (
                <SubmitSearch
                  searching={searching}
                  hasContact={contacts.length === 1}
                  onPress={() => void submit()}
                />
              ) : (
                <View center style={layout.sign}>
                  <Icon name="search-outline" size={20} />
                </View>
              )
            }
          />
          <Text category="c1" appearance="hint" textAlign="center">
            <Text category="c1" status="danger">
              *
            </Text>{' '}
            {t('client:campaign.addMembers.addMembersHint')}
          </Text>
        </View>
        <ContactsList
          contacts={contacts}
          meta={meta}
          search={search}
          members={members}
          selected={selected}
          isFull={isFull}
          onToggle={toggle}
        />
        <SelectedPlayersList
          userIds={selected}
          lastAdded={lastAdded}
          freePlaces={freePlaces}
          onRemove={toggle}
        />
      </DataHandlerView>
    </Screen>
  );
}

const layout = StyleSheet.create({ search: { gap: 8 }, sign: { width: 42 } });
