import { useState } from 'react';
import { EMPTY_EXPRESSION, pressKey, typeKey, writeExpression } from './diceExpression';

/** The expression on show, and what changes it. */
export const useDiceExpressionBuilder = () => {
  const [expression, setExpression] = useState(EMPTY_EXPRESSION);
  return {
    text: writeExpression(expression),
    process: (key: string) => setExpression(held => pressKey(held, key)),
    /** The same by keyboard; false for a key that means nothing here. */
    type: (key: string) => {
      const next = typeKey(expression, key);
      if (next) setExpression(next);
      return !!next;
    },
    reset: () => setExpression(EMPTY_EXPRESSION),
  };
};
