import { checkWrites } from '../../kit/keys';

const isLetter = (sign: string) => sign >= 'A' && sign <= 'ú';
const isDigit = (sign: string) => sign >= '0' && sign <= '9';

const TOKENS: Record<string, (sign: string) => boolean> = {
  9: isDigit,
  A: isLetter,
  S: sign => isLetter(sign) || isDigit(sign),
  '*': () => true,
};

/** Fits a text into a pattern: "1230" reads "12:30" in "99:99". What has no place in it is dropped. */
export const maskText = (text: string, pattern: string) => {
  let masked = '';
  for (const sign of text) {
    let literals = '';
    let place = pattern[masked.length];
    while (place && !TOKENS[place] && place !== sign) {
      literals += place;
      place = pattern[masked.length + literals.length];
    }
    if (place && (place === sign || TOKENS[place]?.(sign))) masked += literals + sign;
  }
  return masked;
};

/**
 * What is typed in a number field: a number, or what is added to one and taken from it. Who loses 6 of 14 hit points and
 * types "14-6" must not have 146. Of a number stay the digits that can be stored exactly.
 */
export const maskNumber = (text: string) =>
  text
    .replace(/[^\d.,+-]/g, '')
    .replace(/^\++|[+-]+(?=[+-])|[.,]+(?=[.,])/g, '')
    .replace(/((?:\d[.,]?){15})\d[\d.,]*/g, '$1');

/** What has no place in a number is not typed at all: it would first delete the number that is selected. */
export const checkIsForeign = (event: KeyboardEvent) => checkWrites(event) && !/[\d.,+-]/.test(event.key);

/** More decimals would show a small number as "1e-7". */
const DECIMALS = 6;

/** As "1.200" in German; "0.125" is less than one in every language. */
const THOUSANDS = /^[+-]?[1-9]\d{0,2}([.,])\d{3}(\1\d{3})*$/;

/** Keyboards have the signs of their own country, so "1.5" is the same as "1,5" wherever it can mean nothing else. */
const readTerm = (term: string, decimalSign: string) => {
  const [, sign, isRepeated] = THOUSANDS.exec(term) ?? [];
  if (sign && (sign !== decimalSign || isRepeated)) return Number(term.replaceAll(sign, ''));
  return Number(term.replace(/[.,](?=.*[.,])/g, '').replace(',', '.'));
};

/** The number typed, or null while there is none. `decimalSign` is the one of the reader's language. */
export const parseNumber = (text: string, decimalSign: string) => {
  const terms = maskNumber(text).match(/[+-]?[.,]?\d[\d.,]*/g);
  if (!terms) return null;
  return Number(terms.reduce((sum, term) => sum + readTerm(term, decimalSign), 0).toFixed(DECIMALS));
};
