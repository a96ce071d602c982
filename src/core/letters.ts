import deburr from 'lodash/deburr';

/** Small letters without accents. Phones write an apostrophe of their own. */
const fold = (text: string) => deburr(text.normalize('NFD')).replace(/[‘’]/g, "'").toLowerCase();

/** Whether a name holds what somebody types in a hurry: "fur" and "fuer" find "Für". */
export const holdsText = (name: string, sought: string) =>
  [name, name.normalize().replace(/[äöü]/gi, '$&e')].some(text => fold(text).includes(fold(sought)));
