/*
 * Draws the settings button at the right of a character's header and decides what a press on it
 * does. Without the right to edit, nothing is drawn; with it alone, the button leads straight to
 * the edit screen; with the rights to create and delete as well, it opens a menu. The menu's
 * entries go to the edit screen, switch the favorite, or hand the same subject to the duplicating
 * and deleting actions.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import settings from '../../../common/assets/images/menu/settings-filled.png';
import { useNavigation } from '../../core/navigation';
import { useTranslation } from '../../i18n';
import { useFavoriteCharacter } from '../../messaging/characters/useFavoriteCharacter';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { useCampaignCharacter } from '../../messaging/senders/useCampaignCharacter';
import { Button, Icon, MenuItem, OverflowMenu, Text, useTheme } from '../../ui/kit';
import { confirmDeletion, duplicate } from './characterActions';

const { CREATE, DELETE, EDIT } = ACTIONS.CHARACTER;

interface EntryProps {
  title: string;
  icon: string;
  /**
   * Wins over the color that `isDanger` chooses, but for the icon alone: the star changes its
   * color while its words keep theirs.
   */
  iconColor?: string;
  isDanger?: boolean;
  onPress: () => void;
}

/** The texts are in capitals: smaller and wider set they stay calm. */
function Entry({ title, icon, iconColor, isDanger, onPress }: EntryProps) {
  const theme = useTheme();
  const color = isDanger ? theme.textDangerColor : theme.textBasicColor;
  return (
    <MenuItem
      title={
        <Text category="label" color={color} style={layout.title}>
          {title}
        </Text>
      }
      accessoryRight={() => <Icon name={icon} size={20} fill={iconColor ?? color} />}
      onPress={onPress}
    />
  );
}

interface Props {
  campaignId: string;
  characterId: string;
}

/** Game masters get a menu, the character's players its settings at once. */
export function CharacterHeaderRight({ campaignId, characterId }: Props) {
  const theme = useTheme();
  const { t } = useTranslation();
  const navigation = useNavigation();
  const rights = useCampaignPermissions(campaignId, characterId);
  const [isFavorite, toggleFavorite] = useFavoriteCharacter(campaignId, characterId);
  const [summary] = useCampaignCharacter(campaignId, characterId);
  const [isOpen, setOpen] = useState(false);
  // Stands below all hooks: the rights can change between two renders, and React needs the same
  // hooks in the same order each time.
  if (!rights[EDIT]) return null;

  // Without a summary the name is empty. That only touches the texts shown to the user, as the
  // actions find the character by its ids.
  const subject = { campaignId, characterId, name: summary?.name ?? '' };
  const edit = () => navigation.navigate('CHARACTER_EDIT', { campaignId, characterId });
  // Copying and deleting are offered together or not at all: whoever holds just one of the two
  // rights gets the plain button that opens the editor.
  const hasMenu = rights[CREATE] && rights[DELETE];
  const label = t('client:character.edit.characterOptions');
  const button = (
    <Button
      size="small"
      appearance="ghost"
      status="basic"
      iconImage={settings}
      accessibilityLabel={label}
      aria-expanded={hasMenu ? isOpen : undefined}
      onPress={() => (hasMenu ? setOpen(true) : edit())}
      style={layout.settings}
    />
  );
  if (!hasMenu) return button;
  return (
    <OverflowMenu
      accessibilityLabel={label}
      visible={isOpen}
      onBackdropPress={() => setOpen(false)}
      anchor={() => button}
    >
      <Entry title={t('client:characters.actions.edit')} icon="edit-outline" onPress={edit} />
      <Entry
        title={t('client:characters.actions.duplicate')}
        icon="copy-outline"
        onPress={() => void duplicate(subject)}
      />
      <Entry
        title={t('client:characters.actions.delete')}
        icon="trash-2-outline"
        isDanger
        onPress={() => confirmDeletion(subject, navigation.goBack)}
      />
      <Entry
        title={t('client:characters.actions.markFavorite')}
        icon={isFavorite ? 'star' : 'star-outline'}
        iconColor={isFavorite ? theme.textWarningColor : theme.textDisabledColor}
        onPress={toggleFavorite}
      />
    </OverflowMenu>
  );
}

const layout = StyleSheet.create({
  settings: { marginRight: 8 },
  title: { letterSpacing: 0.4 },
});
