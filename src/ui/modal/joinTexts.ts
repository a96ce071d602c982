import type { ReactNode } from 'react';

/** What a screen reader says when a dialog opens. */
export const joinTexts = (...parts: ReactNode[]) =>
  parts
    .filter((part): part is string => typeof part === 'string' && part !== '')
    .join('. ')
    .replaceAll(/([?!.])\. /g, '$1 ') || undefined;
