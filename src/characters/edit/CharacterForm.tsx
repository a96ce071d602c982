/*
 * Lays out the form of a character: picture, name, colour and players, on a card over a large
 * image. It keeps no values of its own but takes them from `editor`, which is spread into the
 * form, where each control is tied to its value by its `field` name. The values are also read here
 * directly, for the image behind the card, the avatar picker and the hints that depend on them.
 */
import isEmpty from 'lodash/isEmpty';
import { useMemo } from 'react';
import { StyleSheet } from 'react-native';
import type { useEditor } from '../../app/navigation/useEditor';
import { AVATAR_TYPES } from '../../core/clientConstants';
import { FIELD_LIMITS } from '../../core/constants';
import type { Character } from '../../core/records';
import { useTranslation } from '../../i18n';
import { AvatarPicker } from '../../ui/images';
import { Form, Icon, ScrollViewWithImage, Text, useTheme, View } from '../../ui/kit';
import { canHover } from '../../ui/kit/pointer';
import { useHeaderHeight } from '../../ui/kit/useHeaderHeight';
import { CharacterColorPicker } from './CharacterColorPicker';
import { CharacterPlayerPicker } from './CharacterPlayerPicker';

/**
 * The values that the editor holds. Its keys are the `field` names used by the controls, so a key
 * that is renamed has to be renamed there too.
 */
export interface CharacterInfo {
  name: string;
  color: Character['color'];
  /** A new picture as a data URL, the link of the stored one, or null for none. */
  avatarUrl?: string | null;
  /**
   * Keyed by user id, with true for each who plays the character. It is empty, not null, when
   * nobody does.
   */
  players: NonNullable<Character['players']>;
}

interface Props {
  /**
   * Made by the caller with `useEditor`, so that creating and changing can each bring their own
   * save.
   */
  editor: ReturnType<typeof useEditor<CharacterInfo>>;
  campaignId: string;
  /**
   * When false, the player picker is disabled and the hint that nobody plays is left out.
   */
  canAssign: boolean;
}

/** What a character is called, looks like and is played by, over its picture. */
export function CharacterForm({ editor, campaignId, canAssign }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const headerHeight = useHeaderHeight();
  const { name, color, avatarUrl, players } = editor.values;
  // Stays the same object while name and colour do, so that choosing a player does not hand the
  // avatar picker a new one.
  const character = useMemo(() => ({ name, color }), [name, color]);
  // Without a name, the picture gets a person icon and the name field takes the focus, the latter
  // only where the pointer can hover.
  return (
    <ScrollViewWithImage item={{ avatarUrl }} contentContainerStyle={layout.content}>
      {scroll => (
        // Below the header, which has no ground of its own.
        <Form {...editor} {...scroll} style={{ flex: 1, margin: 0, marginTop: headerHeight }}>
          <View flex level="1" overflowVisible style={layout.card}>
            <View level="1" style={layout.collar} />
            <AvatarPicker
              field="avatarUrl"
              avatarType={AVATAR_TYPES.CHARACTER}
              character={character}
              icon={!name && <Icon name="person-outline" size={40} fill={theme.colorBasic100} />}
              style={layout.picker}
            />
            <Form.Input
              field="name"
              label={t('client:character.edit.name')}
              required
              autoFocus={!name && canHover()}
              maxLength={FIELD_LIMITS.CHARACTER_NAME}
            />
            <CharacterColorPicker field="color" label={t('client:character.edit.color')} />
            <CharacterPlayerPicker
              field="players"
              campaignId={campaignId}
              label={t('client:character.edit.selectPlayersLabel')}
              subtitle={t('client:character.edit.selectPlayersDescription')}
              disabled={!canAssign}
            />
            {canAssign && isEmpty(players) && (
              <Text category="c1" appearance="hint">
                {t('client:character.edit.nobodyPlays')}
              </Text>
            )}
          </View>
        </Form>
      )}
    </ScrollViewWithImage>
  );
}

/**
 * The collar is a circle, its radius of 44 being half of 88, and a top of -44 puts its centre on
 * the card's upper edge. The picker begins at -40, which leaves 4 of the collar to be seen above
 * it. Both reach out of the card, which therefore needs `overflowVisible`.
 */
const layout = StyleSheet.create({
  content: { flexGrow: 1, padding: 0, paddingHorizontal: 12 },
  card: {
    borderTopLeftRadius: 12,
    borderTopRightRadius: 12,
    paddingHorizontal: 15,
    paddingBottom: 24,
    gap: 8,
  },
  // The picture stands half above the surface, with an edge of its colour.
  collar: { position: 'absolute', top: -44, width: 88, height: 88, borderRadius: 44, alignSelf: 'center' },
  picker: { marginVertical: 0, marginTop: -40 },
});
