import { useState } from 'react';
import { unknownError } from '../../core/errors';

interface Choice<T> {
  value: T;
  /** What the record held at that moment. */
  before: T;
  isSaving: boolean;
}

/**
 * A setting that the server keeps. What is chosen shows at once; a refusal leads back to what is stored, and after a success
 * the record speaks as soon as it has changed.
 */
export const useServerSetting = <T extends string | boolean>(
  stored: T,
  save: (value: T) => Promise<unknown>,
  context: string,
) => {
  const [choice, setChoice] = useState<Choice<T>>();
  // For good: another device may bring back the value of before.
  const isOver = !!choice && !choice.isSaving && choice.before !== stored;
  if (isOver) setChoice(undefined);

  const choose = async (value: T) => {
    const own = { value, before: stored, isSaving: true };
    // Of two quick presses the later one counts.
    const settle = (next?: Choice<T>) => setChoice(last => (last === own ? next : last));
    setChoice(own);
    try {
      await save(value);
      settle({ ...own, isSaving: false });
    } catch (error) {
      unknownError(error, context);
      settle();
    }
  };
  return [choice && !isOver ? choice.value : stored, choose] as const;
};
