/*
 * Ties the names under which users call to the operations on characters and sheet templates, and
 * has settleCharacter follow writes to campaigns/characters; satisfies checks the shape without
 * widening the type.
 */
import type { Feature } from '../feature';
import { createCharacter } from './createCharacter';
import { deleteCharacter } from './deleteCharacter';
import { duplicateCharacter } from './duplicateCharacter';
import { settleCharacter } from './settleCharacter';
import { updateCharacter } from './updateCharacter';
import { updateTemplate } from './updateTemplate';

export const characters = {
  forUsers: {
    CHARACTER_CREATE: createCharacter,
    CHARACTER_DELETE: deleteCharacter,
    CHARACTER_DUPLICATE: duplicateCharacter,
    CHARACTER_UPDATE: updateCharacter,
    SHEET_TEMPLATE_UPDATE: updateTemplate,
  },
  followUps: { 'campaigns/characters': settleCharacter },
} satisfies Feature;
