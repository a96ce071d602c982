/*
 * Draws a small star button that shows whether one character of a campaign is a favourite and
 * toggles that on press. The hook holds the state, so the button keeps none of its own. Its label
 * carries the character's name, because the star alone would sound the same in each row of a list.
 */
import { useTranslation } from '../../i18n';
import { useFavoriteCharacter } from '../../messaging/characters/useFavoriteCharacter';
import { Button, Icon, useTheme } from '../../ui/kit';

interface Props {
  campaignId: string;
  characterId: string;
  name: string;
}

export function FavoriteCharacterButton({ campaignId, characterId, name }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const [isFavorite, toggle] = useFavoriteCharacter(campaignId, characterId);
  return (
    <Button
      size="small"
      appearance="ghost"
      icon={
        <Icon
          name={isFavorite ? 'star' : 'star-outline'}
          size={20}
          fill={isFavorite ? theme.textWarningColor : theme.textHintColor}
        />
      }
      accessibilityLabel={`${t('client:campaign.charactersList.favorites')}: ${name}`}
      aria-pressed={!!isFavorite}
      onPress={toggle}
      style={{ width: 40, paddingHorizontal: 0 }}
    />
  );
}
