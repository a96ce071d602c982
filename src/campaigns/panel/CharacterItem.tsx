/*
 * Draws one character's row: picture, name, players, a mark when it is the user's own and, for
 * those with the permission, a button for favorites. The exported row takes only ids and
 * subscribes to the character itself, then hands the record to an inner view that compares its
 * props by content. A press goes through `openFromCampaign`, which may show an advertisement
 * before the character opens.
 */
import isEqual from 'lodash/isEqual';
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import puppet from '../../../common/assets/images/chat/puppet.png';
import { useNavigation } from '../../core/navigation';
import { useUserId } from '../../core/store';
import { getUserName, useUsersList } from '../../data/app';
import type { CampaignCharacter } from '../../data/app/records';
import { useTranslation } from '../../i18n';
import { checkCharacterIsNPC } from '../../messaging/characters/activeCharacters';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { useCampaignCharacter } from '../../messaging/senders/useCampaignCharacter';
import { Character } from '../../ui/avatar';
import { HR, Image, ListItem, Text, useTheme, View } from '../../ui/kit';
import { openFromCampaign } from '../openFromCampaign';
import { FavoriteCharacterButton } from './FavoriteCharacterButton';

interface Props {
  campaignId: string;
  characterId: string;
  /**
   * A flag rather than the list's length, which would change for every row. When a fourth row
   * joins three at the end, only the third one's flag changes, and `memo` spares the first two.
   */
  isLast: boolean;
}

function CharacterPlayers({ character }: { character: CampaignCharacter }) {
  const { t } = useTranslation();
  // `players` is keyed by user id, so its keys are the users to load. A character without the
  // field gives an empty list.
  const [users] = useUsersList(Object.keys(character.players ?? {}));
  const isNPC = checkCharacterIsNPC(character);
  const names = users.map(user => getUserName(user.key, user));
  return (
    <Text
      category="c1"
      appearance="hint"
      status={isNPC ? 'primary' : undefined}
      numberOfLines={2}
      // The row keeps its height while the names are on their way.
      style={layout.players}
    >
      {isNPC ? t('shared:terms.npc') : names.join(', ')}
    </Text>
  );
}

/**
 * `isEqual` compares the props deeply, so a record that arrives as a new object with the same
 * content does not redraw the row. Theme, language and permissions come from hooks inside and
 * still get through.
 */
const CharacterItemView = memo(function CharacterItemView({
  campaignId,
  characterId,
  character,
  isLast,
}: Props & { character: CampaignCharacter }) {
  const { t } = useTranslation();
  const theme = useTheme();
  const navigation = useNavigation();
  const me = useUserId();
  // Those who speak as many: the owner and the co-GMs.
  const hasFavorites = useCampaignPermissions(campaignId)[ACTIONS.CHARACTER.EDIT];
  // A campaign that the user has left shows them as they were, but they are nobody's to play.
  const canPlay = useCampaignPermissions(campaignId, characterId)[ACTIONS.CHARACTER.EDIT];
  // All three must hold. For the user u1, players of { u1: true } mark the row only while the
  // permission is there; without it the mark goes, though the record still names u1.
  const isMine = canPlay && !!me && !!character.players?.[me];
  const open = () =>
    navigation.navigate('CHARACTER_STACK', { screen: 'CHARACTER', params: { campaignId, characterId } });
  return (
    <ListItem
      onPress={() => openFromCampaign(campaignId, open)}
      left={
        <View mr={12}>
          <Character character={character} />
        </View>
      }
      title={character.name}
      titleNumberOfLines={1}
      description={<CharacterPlayers character={character} />}
      right={
        isMine && (
          <View row align="center" style={layout.mine}>
            <Text category="c1" appearance="hint">
              {t('client:campaign.charactersList.yours')}
            </Text>
            <Image source={puppet} size={16} tintColor={theme.textDangerColor} />
          </View>
        )
      }
      action={
        hasFavorites && (
          <FavoriteCharacterButton
            campaignId={campaignId}
            characterId={characterId}
            name={character.name ?? ''}
          />
        )
      }
      separator={
        !isLast && (
          <View style={layout.rule}>
            <HR marginVertical={0} marginHorizontal={0} />
          </View>
        )
      }
    />
  );
}, isEqual);

/** The campaign's record changes with every message, its characters seldom: the row is drawn for them alone. */
export const CharacterItem = memo(function CharacterItem(props: Props) {
  // Until the character's record is there, the row draws nothing.
  const [character] = useCampaignCharacter(props.campaignId, props.characterId);
  return character ? <CharacterItemView {...props} character={character} /> : null;
});
CharacterItem.displayName = 'CharacterItem';

/**
 * A minimum and not a fixed height, as the names may run to a second line.
 */
const layout = StyleSheet.create({
  players: { minHeight: 18 },
  mine: { gap: 4 },
  rule: { paddingLeft: 67, paddingRight: 15 },
});
