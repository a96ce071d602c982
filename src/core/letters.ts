import deburr from 'lodash/deburr';

/** Most texts. Hundreds of them are searched with every letter, and the way of the others takes phones long. */
const PLAIN = /^[\n -~]*$/;

/** What is typed in a search: small letters without accents. Phones write an apostrophe of their own. */
export const fold = (text: string) =>
  (PLAIN.test(text) ? text : deburr(text.normalize('NFKD')).replace(/[‘’]/g, "'")).toLowerCase();

/** What a folded search may be a part of: "fur" and "fuer" both find "Für". */
export const foldForSearch = (text: string) => {
  if (PLAIN.test(text)) return fold(text);
  const spelledOut = text.normalize().replace(/[äöü]/gi, '$&e');
  return [...new Set([text, spelledOut].map(fold))].join('\n');
};

/** Phones put a blank behind a word that they have completed. */
export const holdsText = (name: string, sought: string) =>
  foldForSearch(name).includes(fold(sought.trimEnd()));
