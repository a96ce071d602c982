import { createQuestion } from '../../core/question';
import type { FormulaContext } from '../../core/sharedValues';
import { ROUTE_FORMULA_FIELD_VALUE } from '../../core/syncData';
import { useCharacterSheet, useSheetTemplate } from '../../messaging/sheets/accessors';

/** The fields of a sheet ask the screen on which a formula is written. */
export const formulaQuestion = createQuestion(ROUTE_FORMULA_FIELD_VALUE, ROUTE_FORMULA_FIELD_VALUE);

// A formula is evaluated on what came with it, or else on what is stored.

export const useFormulaSheetTemplate = (given: FormulaContext | undefined, campaignId: string) => {
  const [stored] = useSheetTemplate(given?.sheetTemplate ? undefined : campaignId);
  return given?.sheetTemplate ?? stored;
};

export const useFormulaCharacter = (
  given: FormulaContext | undefined,
  campaignId: string,
  characterId?: string,
) => {
  const [stored] = useCharacterSheet(campaignId, given?.character ? undefined : characterId);
  return given?.character ?? stored;
};
