import { useEffect } from 'react';
import type { Character, SheetTemplate } from '../../core/records';
import { clearSyncData, getSyncData, ROUTE_FORMULA_FIELD_VALUE, syncDataListener } from '../../core/syncData';
import { useLatest } from '../../ui/form/fieldHooks';

export type FormulaName = 'formula' | 'modFormula';

/** What a formula is evaluated on while it is written. */
export interface FormulaContext {
  sheetTemplate?: Pick<SheetTemplate, 'sheetTemplate'>;
  /** Without a key it stands in for all characters. */
  character?: Partial<Character>;
}

/** A formula on its way between a form and the screen on which it is written. */
export interface SharedFormula extends FormulaContext {
  /** The form that it belongs to: others may stand open below. */
  owner: string;
  fieldName: FormulaName;
  value: string;
}

export const getSharedFormula = () => getSyncData<SharedFormula>(ROUTE_FORMULA_FIELD_VALUE);

/** Hears of every formula that was written for this form. */
export const useWrittenFormula = (owner: string, onFormula: (formula: SharedFormula) => void) => {
  const latest = useLatest(onFormula);
  useEffect(() => {
    const stop = syncDataListener<SharedFormula>(ROUTE_FORMULA_FIELD_VALUE, formula => {
      if (formula?.owner === owner) latest.current(formula);
    });
    return () => {
      stop();
      if (getSharedFormula()?.owner === owner) clearSyncData(ROUTE_FORMULA_FIELD_VALUE);
    };
  }, [owner, latest]);
};
