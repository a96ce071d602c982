/**
 * A message's sender code says in whose voice it speaks: none for the user, the narrator's, a prefix and the name for a
 * named NPC, else the id of a character. The prefix wins over everything else.
 */
import { CHAT_NARRATOR, CHAT_NPC } from '../../core/constants';
import type { Maybe } from '../permissions/roles';

export const isNPC = (code: Maybe<string>) => !!code?.startsWith(CHAT_NPC);
export const isNarrator = (code: Maybe<string>) => code === CHAT_NARRATOR;
export const isCharacter = (code: Maybe<string>) => !!code && !isNPC(code) && !isNarrator(code);

export const getNpcCharacterCode = (name: string) => CHAT_NPC + name;
export const getNPCName = (code: string) => code.slice(CHAT_NPC.length);
/** @public */
export { getNPCName as getNpcNameFromCharacter };

export const getCharacterName = (character: Maybe<{ name?: string | null }>) => character?.name || '???';
