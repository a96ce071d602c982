import { createContext, useContext, useEffect } from 'react';
import { useLatest } from './fieldHooks';
import type { FormController, Settle } from './formController';

export const FormContext = createContext<FormController | null>(null);

/** Runs before the form around the field is sent, while its text may still be in the user's hands. */
export const useBeforeSubmit = (settle: Settle) => {
  const form = useContext(FormContext);
  const latest = useLatest(settle);
  useEffect(() => {
    if (!form) return undefined;
    const run = () => latest.current();
    form.settling.add(run);
    return () => void form.settling.delete(run);
  }, [form, latest]);
  return form;
};
