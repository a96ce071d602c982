/*
 * Fills the navigation header for a character: the name with the players' faces, a ground of the
 * wanted opacity, and the settings button. The hook builds the three as options and passes them to
 * the navigation, anew when the character, the campaign or the ground changes. As long as no
 * character is given, title and button stay empty, so it can be called while the data is still
 * loading.
 */
import { useMemo } from 'react';
import { StyleSheet } from 'react-native';
import { useNavigationCustomOptions } from '../../app/navigation';
import { HEADER_LEVEL } from '../../core/layout';
import type { Character } from '../../core/records';
import { useTranslation } from '../../i18n';
import { AvatarUser } from '../../ui/avatar';
import { Text, useTheme, View } from '../../ui/kit';
import { IN_FRAME } from '../../ui/kit/Text';
import { CharacterHeaderRight } from './CharacterMenu';

/** The name over the faces of those who play the character. */
export function CharacterHeaderTitle({ character }: { character?: Pick<Character, 'name' | 'players'> }) {
  const { t } = useTranslation();
  const { backgroundBasicColor2 } = useTheme();
  if (!character) return null;
  // The keys are the ids of the users. A missing record counts as an empty one, and both lead to
  // the label for a character that nobody plays.
  const players = Object.keys(character.players ?? {});
  return (
    <View align="center" style={layout.title}>
      <Text {...IN_FRAME} category="s1" numberOfLines={1} accessibilityRole="header" isTitle>
        {character.name}
      </Text>
      {players.length ? (
        <View row>
          {players.map((userId, i) => (
            <AvatarUser
              key={userId}
              userId={userId}
              size="tiny"
              style={[layout.player, { borderColor: backgroundBasicColor2 }, i > 0 && layout.overlapping]}
            />
          ))}
        </View>
      ) : (
        <Text {...IN_FRAME} category="c1" appearance="hint">
          {t('shared:terms.npc')}
        </Text>
      )}
    </View>
  );
}

/** `opacity` is that of the header's ground. */
export const useCharacterHeader = (character: Character | undefined, campaignId: string, opacity: number) => {
  const ground = useTheme()[`backgroundBasicColor${HEADER_LEVEL}`];
  const characterId = character?.key;
  // The memo keeps the options the same object between renders. Built in place, their functions
  // would be new each time and look like a change of the header.
  useNavigationCustomOptions(
    useMemo(
      () => ({
        headerTitle: () => <CharacterHeaderTitle character={character} />,
        headerBackground: () => (
          <View style={[StyleSheet.absoluteFill, { backgroundColor: ground, opacity }]} />
        ),
        headerRight: () =>
          characterId && <CharacterHeaderRight campaignId={campaignId} characterId={characterId} />,
      }),
      [character, campaignId, characterId, ground, opacity],
    ),
  );
};

/**
 * Each face after the first moves 8 to the left, over the one before it; the border in a
 * background color keeps the two apart.
 */
const layout = StyleSheet.create({
  title: { gap: 2 },
  player: { borderWidth: 2, borderRadius: 12 },
  overlapping: { marginLeft: -8 },
});
