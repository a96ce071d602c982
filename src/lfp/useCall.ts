import { useState } from 'react';
import { unknownError } from '../core/errors';

/** One call at a time; a failure is told, and the screen stays as it was. */
export const useCall = (context: string) => {
  const [isBusy, setBusy] = useState(false);
  const run = async (call: () => Promise<unknown>, onDone: () => void, { staysBusy = false } = {}) => {
    setBusy(true);
    try {
      await call();
    } catch (error) {
      unknownError(error, context);
      setBusy(false);
      return;
    }
    onDone();
    if (!staysBusy) setBusy(false);
  };
  return [isBusy, run] as const;
};
