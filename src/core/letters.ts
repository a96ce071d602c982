import deburr from 'lodash/deburr';

/** What is typed in a search: small letters without accents. Phones write an apostrophe of their own. */
export const fold = (text: string) => deburr(text.normalize('NFKD')).replace(/[‘’]/g, "'").toLowerCase();

/** What a folded search may be a part of: "fur" and "fuer" both find "Für". */
export const foldForSearch = (text: string) =>
  [...new Set([text, text.normalize().replace(/[äöü]/gi, '$&e')].map(fold))].join('\n');

export const holdsText = (name: string, sought: string) => foldForSearch(name).includes(fold(sought));
