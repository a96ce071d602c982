import { createQuestion } from '../../core/question';
import type { FormulaContext } from '../../core/sharedValues';
import { ROUTE_FORMULA_FIELD_VALUE } from '../../core/syncData';
import { useCharacterSheet, useSheetTemplate } from '../../messaging/sheets/accessors';

/** The fields of a sheet ask the screen on which a formula is written. */
export const formulaQuestion = createQuestion(ROUTE_FORMULA_FIELD_VALUE, ROUTE_FORMULA_FIELD_VALUE);

/** What a formula is evaluated on: what came with it, or else what is stored. */
export const useFormulaContext = (
  given: FormulaContext | undefined,
  campaignId: string,
  characterId?: string,
) => {
  const [sheetTemplate] = useSheetTemplate(given?.sheetTemplate ? undefined : campaignId);
  const [character] = useCharacterSheet(campaignId, given?.character ? undefined : characterId);
  return {
    sheetTemplate: given?.sheetTemplate ?? sheetTemplate,
    character: given?.character ?? character,
  };
};
