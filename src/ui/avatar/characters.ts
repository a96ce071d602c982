import { CHAR_COLORS } from '../../core/constants';
import type { CampaignCharacter } from '../../data/app';

/** Stored as a colour or as a place in the list of colours. */
export const getCharacterColor = (color: unknown): string | undefined =>
  typeof color === 'number' ? CHAR_COLORS[color] : typeof color === 'string' ? color : undefined;

/** Nobody plays it but the game master. */
export const checkCharacterIsNPC = (character?: Pick<CampaignCharacter, 'players'> | null) =>
  Object.keys(character?.players ?? {}).length === 0;
