/*
 * Shows a campaign's characters and members in two tabs, with the number of each in its title. The
 * characters are subscribed to here and not in their list, because the title needs their number
 * while the other tab is open too. Only the tab that is shown loads its content. For a deleted
 * campaign the members' tab is disabled and loses its number.
 */
import { useState } from 'react';
import type { Campaign } from '../../data/app/records';
import { useTranslation } from '../../i18n';
import { useActiveCampaignCharacters } from '../../messaging/characters/activeCharacters';
import { checkCampaignIsDeleted } from '../../messaging/chats/campaigns';
import { useLoadingChatList } from '../../messaging/loaders/loadingChatList';
import { DataHandlerView } from '../../ui/data-handler';
import { Tabs, View } from '../../ui/kit';
import { PeopleShapes } from '../RowShapes';
import { CharactersList } from './CharactersList';
import { MembersList } from './MembersList';

interface Props {
  campaignId: string;
  campaign?: Campaign;
}

const NO_MEMBERS: string[] = [];

/** Who plays, and as whom. */
export function CampaignDetailsList({ campaignId, campaign }: Props) {
  const { t } = useTranslation();
  // 0 stands for the characters, 1 for the members. If the campaign is deleted while the members
  // are open, this stays 1 and only `shown` turns to 0.
  const [selected, setSelected] = useState(0);
  const [characters, { loading }] = useActiveCampaignCharacters(campaignId);
  const isListLoading = useLoadingChatList();
  // Without a record, the owner and co-GMs are undefined and the members an empty list, so the
  // lines up to the early return can run.
  const { owner, coGMs, membersArray = NO_MEMBERS } = campaign ?? {};
  const isReadOnly = checkCampaignIsDeleted(campaign);
  // The members of a campaign that is over are nobody's business any more.
  const shown = isReadOnly ? 0 : selected;
  const members = t('client:campaign.membersList.title');
  // Nobody knows yet whether it has characters. One that is closed to the user never comes.
  if (!campaign) return isListLoading && <DataHandlerView loading loadingView={PeopleShapes} />;
  return (
    <Tabs
      noBackground
      swipeEnabled={false}
      selectedIndex={shown}
      onTabChange={setSelected}
      shouldLoadComponent={index => index === shown}
      tabButtons={[
        { title: `${t('client:campaign.charactersList.title')} (${characters.length})` },
        isReadOnly ? { title: members, disabled: true } : { title: `${members} (${membersArray.length})` },
      ]}
    >
      <View flex>
        <CharactersList campaignId={campaignId} characters={characters} loading={loading} />
      </View>
      <View flex>
        <MembersList campaignId={campaignId} owner={owner} coGMs={coGMs} membersIds={membersArray} />
      </View>
    </Tabs>
  );
}
