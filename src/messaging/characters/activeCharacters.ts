import isEqual from 'lodash/isEqual';
import sortBy from 'lodash/sortBy';
import { useUserId } from '../../core/store';
import { useKept } from '../../data/accessors/memo';
import {
  type Campaign,
  type CampaignCharacter,
  type UserCampaign,
  useCampaign,
  useCombinedMeta,
  useUserCampaign,
} from '../../data/app';
import { useCampaignPermissions } from '../permissions/accessors';
import { ACTIONS } from '../permissions/actions';
import type { Maybe } from '../permissions/roles';

export type ActiveCharacter = CampaignCharacter & { key: string };

interface Viewer {
  userId: Maybe<string>;
  canViewNPC: boolean;
  /** Leaves out the characters of others, but not for who sees NPCs. */
  onlyPlayable?: boolean;
  /** Those of `favoriteChars` alone. */
  favorites?: UserCampaign['favoriteChars'];
}

/** Nobody plays it but the game master. */
export const checkCharacterIsNPC = (character?: Pick<CampaignCharacter, 'players'> | null) =>
  Object.keys(character?.players ?? {}).length === 0;

/** The characters that somebody may see, by name; those without a name come last. */
export const getActiveCharacters = (
  characters: Maybe<Campaign['characters']>,
  { userId, canViewNPC, onlyPlayable, favorites }: Viewer,
): ActiveCharacter[] => {
  const isShown = ([key, character]: [string, CampaignCharacter]) => {
    if (character.deleted || (favorites && !favorites[key])) return false;
    if (canViewNPC) return true;
    return !checkCharacterIsNPC(character) && (!onlyPlayable || !!character.players?.[userId ?? '']);
  };
  const shown = Object.entries(characters ?? {}).filter(isShown);
  return sortBy(
    shown.map(([key, character]) => ({ ...character, key })),
    'name',
  );
};

/**
 * A campaign's characters as the user sees them: with `onlyPlayable` those whom they can speak as, and with
 * `honourFavorites` only the favourites while the user wants to see no others.
 */
export const useActiveCampaignCharacters = (
  campaignId: Maybe<string>,
  onlyPlayable = false,
  honourFavorites = false,
) => {
  const userId = useUserId();
  const [campaign, campaignMeta] = useCampaign(campaignId);
  const [record, recordMeta] = useUserCampaign(campaignId);
  const canViewNPC = useCampaignPermissions(campaignId)[ACTIONS.CHARACTER.VIEW_NPC];
  const favorites =
    honourFavorites && record?.showOnlyFavoriteChars ? (record.favoriteChars ?? {}) : undefined;
  const characters = getActiveCharacters(campaign?.characters, {
    userId,
    canViewNPC,
    onlyPlayable,
    favorites,
  });
  const meta = useCombinedMeta(campaignMeta, recordMeta);
  // A campaign's record changes with every message, its characters seldom.
  return [useKept(characters, (held, next) => !isEqual(held, next)), meta] as const;
};
