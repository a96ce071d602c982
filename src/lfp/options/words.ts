/** What the choices of a listing are found by, beside the names that they show. */
import english from 'countries-list/minimal/languages.en.min.json';
import native from 'countries-list/minimal/languages.native.min.json';
import { FAMOUS, getOwnName } from './names';

const FAMOUS_NAMES = ['Dungeons & Dragons', 'Dungeons and Dragons', 'D&D', 'DnD'];

export const getSystemWords = (stored: string) =>
  stored.startsWith(FAMOUS) ? FAMOUS_NAMES.map(name => stored.replace(FAMOUS, name)).join('\n') : stored;

const codes = Object.keys(native) as (keyof typeof native)[];

/** The code of a language; absent for one that the table of names lacks. */
export const getLanguageCode = (stored: string) =>
  codes.find(code => getOwnName(stored).includes(native[code]));

/** Also its English name. */
export const getLanguageWords = (stored: string) => {
  const code = getLanguageCode(stored);
  return code ? `${stored}\n${english[code]}` : stored;
};
