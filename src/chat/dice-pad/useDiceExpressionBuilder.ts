import { useState } from 'react';
import { EMPTY_EXPRESSION, pressKey, writeExpression } from './diceExpression';

/** The expression on show, and what changes it. */
export const useDiceExpressionBuilder = () => {
  const [expression, setExpression] = useState(EMPTY_EXPRESSION);
  return {
    text: writeExpression(expression),
    process: (key: string) => setExpression(held => pressKey(held, key)),
    reset: () => setExpression(EMPTY_EXPRESSION),
  };
};
