/*
 * Narrows a campaign's characters to those that fit the search text and the user's saved filters,
 * keeping their order. With no search and no filter on, all of them pass.
 */
import { CHARACTER_FILTERS } from '../../core/clientConstants';
import { holdsText } from '../../core/letters';
import type { UserCampaign } from '../../data/app/records';
import { type ActiveCharacter, checkCharacterIsNPC } from '../../messaging/characters/activeCharacters';

type Wishes = Pick<UserCampaign, 'charactersFilters' | 'favoriteChars'>;

/** A character has to pass the search and every filter that is on. */
export const filterCharacters = (
  characters: readonly ActiveCharacter[],
  search: string,
  { charactersFilters = {}, favoriteChars = {} }: Wishes = {},
) => {
  const isOn = (filter: string) => !!charactersFilters[filter];
  // A missing name is searched as empty text. The NPC and assigned filters exclude each other, so
  // with both on nothing is left; favourites can be combined with either.
  return characters.filter(character => {
    const isNPC = checkCharacterIsNPC(character);
    return (
      (!search || holdsText(character.name ?? '', search)) &&
      (!isOn(CHARACTER_FILTERS.FAVORITES) || favoriteChars[character.key]) &&
      (!isOn(CHARACTER_FILTERS.NPC) || isNPC) &&
      (!isOn(CHARACTER_FILTERS.ASSIGNED) || !isNPC)
    );
  });
};
