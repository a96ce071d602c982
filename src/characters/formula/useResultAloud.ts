import { useEffect, useRef } from 'react';
import type { SheetEntry } from '../../core/records';
import { SECOND } from '../../core/time';
import { writeNumber } from '../../i18n/numbers';
import { say } from '../../platform/say';

/** Between two letters a formula is mostly an error. */
const REST = SECOND;

/** Tells those who listen what comes out of a formula, once its writer rests. `written` is another one at each change. */
export const useResultAloud = (written: { result: SheetEntry['value'] }) => {
  const told = useRef(written.result);
  useEffect(() => {
    const timer = setTimeout(() => {
      const { result } = written;
      if (result === told.current) return;
      told.current = result;
      if (result != null && result !== '') say(String(writeNumber(result)));
    }, REST);
    return () => clearTimeout(timer);
  }, [written]);
};
