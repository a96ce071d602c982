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

/** Of neither a number nor a sum, as in "8/10" and "d6". */
const FOREIGN = /[^\d.,+\s-]/;

/** What only thousands may hold: "8 10" and "3.1.27" are no numbers. */
const PARTED = /\d\s+(?!\d{3}(?!\d))\d|[.,](?!\d{3}[.,])\d*[.,]/;

/**
 * What is typed in a number field: a number, or what is added to one and taken from it. Who loses 6 of 14 hit points and
 * types "14-6" must not have 146. Of a number stay the digits that can be stored exactly; what is none stays as it is.
 */
export const maskNumber = (text: string) =>
  FOREIGN.test(text)
    ? text
    : text.replace(/^\++|[+-]+(?=[+-])|[.,]+(?=[.,])/g, '').replace(/((?:\d[.,]?){15})\d[\d.,]*/g, '$1');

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

/** The number typed, null while there is none, NaN for anything else. `decimalSign` is the one of the reader's language. */
export const parseNumber = (text: string, decimalSign: string) => {
  const typed = maskNumber(text);
  if (FOREIGN.test(typed) || PARTED.test(typed)) return NaN;
  const terms = maskNumber(typed.replace(/\s/g, '')).match(/[+-]?[.,]?\d[\d.,]*/g);
  if (!terms) return null;
  return Number(terms.reduce((sum, term) => sum + readTerm(term, decimalSign), 0).toFixed(DECIMALS));
};
