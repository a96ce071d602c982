/*
 * Offers a search field above the characters and, to those who may create characters, a create
 * button and capsules that switch filters. The typed text goes to the caller through
 * `onTextSearch`. The filters take another way: a press writes to the user's record of the
 * campaign, and the capsules show what `useUserCampaign` reads back from it. `CharactersList`
 * reads the same record, so it needs no callback for them.
 */
import { StyleSheet } from 'react-native';
import { CHARACTER_FILTERS, type CharacterFilter } from '../../core/clientConstants';
import { catchInternalError } from '../../core/errors';
import { useUserCampaign } from '../../data/app';
import { FieldValue } from '../../data/db/vocabulary';
import { useTranslation } from '../../i18n';
import { currentUserCampaignCrud } from '../../messaging/chats/userCampaigns';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { Button, Search, TagCapsule, useTheme, View } from '../../ui/kit';

/**
 * The capsules appear in this order. `as const` keeps each text a literal translation key instead
 * of a plain string.
 */
const CAPSULES = [
  { filter: CHARACTER_FILTERS.FAVORITES, text: 'client:campaign.charactersList.favorites' },
  { filter: CHARACTER_FILTERS.ASSIGNED, text: 'client:campaign.charactersList.assigned' },
  { filter: CHARACTER_FILTERS.NPC, text: 'shared:terms.npc' },
] as const;

/** They are kept with the user's own record of the campaign, and so on every device. */
function Capsules({ campaignId }: { campaignId: string }) {
  const { t } = useTranslation();
  const theme = useTheme();
  const [record, { loading }] = useUserCampaign(campaignId);
  // `isOn` is the state before the press. The dotted path touches one entry only: with NPC on,
  // pressing favorites adds its entry and leaves NPC alone. Switching off deletes the entry, since
  // a missing one counts as off.
  const toggle = (filter: CharacterFilter, isOn: boolean) => {
    currentUserCampaignCrud(campaignId)
      .update({ [`charactersFilters.${filter}`]: isOn ? FieldValue.delete() : true })
      .catch(catchInternalError('CharactersFilters toggle'));
  };
  // Until the record has loaded, the capsules look switched off but cannot be pressed, as a press
  // would toggle from a state that is not known yet.
  return (
    <View row ph={10} pt={10} pb={6} style={layout.capsules}>
      {CAPSULES.map(({ filter, text }) => {
        const isOn = !!record?.charactersFilters?.[filter];
        return (
          <TagCapsule
            key={filter}
            text={t(text)}
            textCategory="c2"
            color={theme.backgroundBasicColor1}
            selected={isOn}
            selectedColor={theme.colorSuccess800}
            onPress={loading ? undefined : () => toggle(filter, isOn)}
            style={layout.capsule}
          />
        );
      })}
    </View>
  );
}

interface Props {
  campaignId: string;
  onTextSearch: (text: string) => void;
  onCreate: () => void;
}

export function CharactersFilters({ campaignId, onTextSearch, onCreate }: Props) {
  const { t } = useTranslation();
  const canCreate = useCampaignPermissions(campaignId)[ACTIONS.CHARACTER.CREATE];
  return (
    <>
      <View row align="center" ph={10} style={layout.row}>
        <View flex>
          <Search of={t('client:campaign.charactersList.title')} onChangeText={onTextSearch} />
        </View>
        {canCreate && (
          <Button size="tiny" status="info" onPress={onCreate}>
            {t('shared:common.create').toUpperCase()}
          </Button>
        )}
      </View>
      {canCreate && <Capsules campaignId={campaignId} />}
    </>
  );
}

const layout = StyleSheet.create({
  row: { gap: 10 },
  capsules: { gap: 8 },
  capsule: { margin: 0, minWidth: 0, paddingVertical: 5, paddingHorizontal: 12 },
});
