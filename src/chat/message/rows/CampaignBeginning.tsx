/*
 * Fills a campaign's chat with an introduction as long as its newest messages are all system ones.
 * CampaignBeginning gathers the campaign, the user's rights and their characters, and returns
 * nothing unless all conditions hold. The rights also choose the hint's wording and whether
 * FirstSteps is shown, while People loads its own list of characters. Both lead on through
 * navigation and change no data themselves.
 */
import { useMemo } from 'react';
import { StyleSheet } from 'react-native';
import { useNavigation } from '../../../core/navigation';
import { deviceDb, fsMessages, useCampaign } from '../../../data/app';
import { DIRECTION, OP } from '../../../data/db/vocabulary';
import { useTranslation } from '../../../i18n';
import { useActiveCampaignCharacters } from '../../../messaging/characters/activeCharacters';
import { useCampaignPermissions } from '../../../messaging/permissions/accessors';
import { ACTIONS } from '../../../messaging/permissions/actions';
import { AvatarCampaign, Character } from '../../../ui/avatar';
import { Button, Text, TouchableOpacity, View } from '../../../ui/kit';

/** More than the server tells of a campaign before its first words. */
const LOOK_BACK = 20;

const useIsSilent = (campaignId: string) => {
  // The query stays the same object until campaignId changes, so a render alone does not make a
  // new one.
  const newest = useMemo(
    () =>
      fsMessages
        .where('campaignId', OP.EQUAL, campaignId)
        .orderBy('seq', DIRECTION.DESCENDING)
        .limit(LOOK_BACK),
    [campaignId],
  );
  const [messages] = deviceDb.useCollectionLocal(newest);
  // Until the messages are there the answer is no, so the introduction does not flash up over a
  // chat that has some. An empty list counts as silent, because every is true for it.
  return !!messages && messages.every(({ system }) => system);
};

/** What a campaign is about and what comes next, until somebody says something in it. */
export function CampaignBeginning({ campaignId }: { campaignId: string }) {
  const { t } = useTranslation();
  const [campaign] = useCampaign(campaignId);
  const rights = useCampaignPermissions(campaignId);
  const isSilent = useIsSilent(campaignId);
  // Asked for with true, unlike the list in People, and used just to choose the wording below.
  const [ownCharacters] = useActiveCampaignCharacters(campaignId, true);
  // The hooks stand above this return because React needs the same ones in each render. A campaign
  // with contact set gets no introduction, nor does a user without the right to edit personal
  // settings.
  if (!isSilent || !campaign || campaign.contact || !rights[ACTIONS.CAMPAIGN.EDIT_PERSONAL_SETTINGS]) {
    return null;
  }
  const isGM = rights[ACTIONS.CHARACTER.CREATE];
  // The right to create characters is looked at first, so a user who has it reads the gm text even
  // with characters of their own. Without it, one own character gives playerWithCharacter and none
  // gives player. Each of these words ends a translation key, so a new one needs its text under
  // client:chat.beginning.
  const reader = isGM ? 'gm' : ownCharacters.length ? 'playerWithCharacter' : 'player';
  return (
    <View align="center" style={layout.beginning}>
      <AvatarCampaign campaign={campaign} size="huge" />
      <Text category="h5" textAlign="center">
        {campaign.name}
      </Text>
      {!!campaign.description && (
        <Text category="p2" textAlign="center" numberOfLines={6} style={layout.text}>
          {campaign.description}
        </Text>
      )}
      <Text category="p2" appearance="hint" textAlign="center" style={layout.text}>
        {t(`client:chat.beginning.${reader}`)}
      </Text>
      <People campaignId={campaignId} />
      {isGM && <FirstSteps campaignId={campaignId} canInvite={rights[ACTIONS.CAMPAIGN.INVITE_BY_LINK]} />}
    </View>
  );
}

/** The characters that the user may know of, each with the way to their sheet. */
function People({ campaignId }: { campaignId: string }) {
  const navigation = useNavigation();
  const [characters] = useActiveCampaignCharacters(campaignId);
  return (
    <View row justify="center" style={layout.people}>
      {characters.map(character => (
        <TouchableOpacity
          key={character.key}
          accessibilityLabel={character.name}
          onPress={() =>
            navigation.navigate('CHARACTER_STACK', {
              screen: 'CHARACTER',
              params: { campaignId, characterId: character.key },
            })
          }
          style={layout.person}
        >
          <Character character={character} size="large" />
          <Text category="c2" textAlign="center" numberOfLines={2}>
            {character.name}
          </Text>
        </TouchableOpacity>
      ))}
    </View>
  );
}

/**
 * Its owner renders it for those who may create characters; inviting is a right of its own and
 * comes in as canInvite. Both routes get the campaign alone: CHARACTER_EDIT is opened without a
 * characterId, while the sheets that People opens are given one.
 */
function FirstSteps({ campaignId, canInvite }: { campaignId: string; canInvite: boolean }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const params = { campaignId };
  return (
    <View row justify="center" style={layout.steps}>
      <Button
        size="small"
        appearance="outline"
        onPress={() => navigation.navigate('CHARACTER_STACK', { screen: 'CHARACTER_EDIT', params })}
      >
        {t('client:campaign.charactersList.createCharacter')}
      </Button>
      {canInvite && (
        <Button
          size="small"
          appearance="outline"
          onPress={() => navigation.navigate('ROOT_MODAL_STACK', { screen: 'CAMPAIGN_INVITE_LINK', params })}
        >
          {t('shared:common.invite').toUpperCase()}
        </Button>
      )}
    </View>
  );
}

/**
 * A person is 72 wide whatever the name, so the avatars stand at even distances and a long name
 * breaks into its two lines. Both people and steps wrap, which keeps them inside a narrow window.
 */
const layout = StyleSheet.create({
  beginning: { marginTop: 64, marginHorizontal: 15, gap: 12 },
  text: { maxWidth: 380 },
  people: { flexWrap: 'wrap', gap: 8 },
  person: { width: 72, alignItems: 'center', gap: 4 },
  steps: { flexWrap: 'wrap', gap: 8, marginTop: 4 },
});
