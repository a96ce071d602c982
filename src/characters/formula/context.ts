import { useState } from 'react';
import { useCharacterSheet, useSheetTemplate } from '../../messaging/sheets/accessors';
import { getSharedFormula } from './handover';

// A formula is evaluated on what came with it, or else on what is stored.

export const useFormulaSheetTemplate = (campaignId: string) => {
  const [given] = useState(() => getSharedFormula()?.sheetTemplate);
  const [stored] = useSheetTemplate(given ? undefined : campaignId);
  return given ?? stored;
};

export const useFormulaCharacter = (campaignId: string, characterId?: string) => {
  const [given] = useState(() => getSharedFormula()?.character);
  const [stored] = useCharacterSheet(campaignId, given ? undefined : characterId);
  return given ?? stored;
};
