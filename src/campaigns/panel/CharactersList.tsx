/*
 * Narrows a campaign's characters by the typed text and the user's saved filters, and lists what
 * is left. The text is state of this component, set from `CharactersFilters`; the filters come
 * from the user's record of the campaign, which the capsules there write to. Rows are given only
 * ids and look up their character themselves.
 */
import { useState } from 'react';
import emptyCharacters from '../../../common/assets/images/empty/characters.png';
import { useNavigation } from '../../core/navigation';
import { useUserCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import type { ActiveCharacter } from '../../messaging/characters/activeCharacters';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { DataHandlerView } from '../../ui/data-handler';
import { FlatList, RowWalk, View } from '../../ui/kit';
import { walkedRow } from '../../ui/kit/walkRows';
import { useFoundAloud } from '../../ui/useFoundAloud';
import { PeopleShapes } from '../RowShapes';
import { CharacterItem } from './CharacterItem';
import { CharactersFilters } from './CharactersFilters';
import { filterCharacters } from './filterCharacters';

interface Props {
  campaignId: string;
  characters: readonly ActiveCharacter[];
  /** They may still come. */
  loading?: boolean | null;
}

export function CharactersList({ campaignId, characters, loading }: Props) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [search, setSearch] = useState('');
  const [record] = useUserCampaign(campaignId);
  const canCreate = useCampaignPermissions(campaignId)[ACTIONS.CHARACTER.CREATE];
  // Worked out anew at each render. The count, the empty view and the last row all go by this
  // list, not by `characters`: if a filter leaves 2 of 5, the row at index 1 is the last and has
  // no rule below it.
  const shown = filterCharacters(characters, search, record);
  useFoundAloud(search, loading ? undefined : shown.length);
  // No character id goes along, as there is none yet.
  const create = () =>
    navigation.navigate('CHARACTER_STACK', { screen: 'CHARACTER_EDIT', params: { campaignId } });
  // While loading with nothing to show, the data is undefined, not an empty list, which would
  // claim that there are no characters. Rows that are already there are passed on even while more
  // may come. `refetch` is given `create` to go with the button text for creating a character, and
  // is left out for those who may not create one.
  return (
    <>
      <CharactersFilters campaignId={campaignId} onTextSearch={setSearch} onCreate={create} />
      <DataHandlerView
        data={loading && !shown.length ? undefined : shown}
        meta={{ loading }}
        loadingView={PeopleShapes}
        refetch={canCreate ? create : undefined}
        customProps={{
          emptyDrawing: emptyCharacters,
          emptyTitle: t('client:campaign.charactersList.emptyTitle'),
          emptyText: t('client:campaign.charactersList.emptyText'),
          retryButtonText: t('client:campaign.charactersList.createCharacter'),
        }}
      >
        <RowWalk name={t('client:campaign.charactersList.title')}>
          <FlatList
            flex
            data={shown}
            keyExtractor={({ key }) => key}
            renderItem={({ item: { key }, index }) => (
              <View {...walkedRow}>
                <CharacterItem
                  campaignId={campaignId}
                  characterId={key}
                  isLast={index === shown.length - 1}
                />
              </View>
            )}
          />
        </RowWalk>
      </DataHandlerView>
    </>
  );
}
