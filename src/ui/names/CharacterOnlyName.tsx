/*
 * Draws a character's name, looked up by campaign and character id, in the letter case asked for.
 * The case flags are taken out of the props, so that Text gets only what is left.
 */
import { memo } from 'react';
import { getCharacterName } from '../../messaging/senders/codes';
import { useCampaignCharacter } from '../../messaging/senders/useCampaignCharacter';
import { type KitTextProps, Text } from '../kit/Text';
import { type LetterCase, toLetterCase } from './letterCase';

interface CharacterOnlyNameProps extends Omit<KitTextProps, 'children'>, LetterCase {
  /**
   * Both ids may be missing and go to the lookup as they are.
   */
  campaignId?: string;
  characterId?: string;
}

/** A character's current name. */
export const CharacterOnlyName = memo(function CharacterOnlyName({
  campaignId,
  characterId,
  uppercase,
  lowercase,
  ...rest
}: CharacterOnlyNameProps) {
  const [character] = useCampaignCharacter(campaignId, characterId);
  return <Text {...rest}>{toLetterCase(getCharacterName(character), { uppercase, lowercase })}</Text>;
});
CharacterOnlyName.displayName = 'CharacterOnlyName';
