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

/** The digits that a number holds exactly. */
const EXACT_DIGITS = 15;
/** With more of them a small number would be written as "1e-7". */
const DECIMALS = 6;

/** Digits with at most one point among them. */
const maskDigits = (text: string) => {
  const [whole = '', ...fraction] = text.split('.');
  const digits = whole.slice(0, EXACT_DIGITS);
  const room = Math.min(DECIMALS, EXACT_DIGITS - digits.length);
  return digits + (fraction.length > 0 ? `.${fraction.join('').slice(0, room)}` : '');
};

/**
 * What is typed in a number field: a number, or what is added to one and taken from it. Who loses 6 of 14 hit points and
 * types "14-6" must not have 146.
 */
export const maskNumber = (text: string) =>
  text
    .replaceAll(',', '.')
    .replace(/[^\d.+-]/g, '')
    .replace(/^\++|[+-]+(?=[+-])/g, '')
    .replace(/[\d.]+/g, maskDigits);

/** The number typed, or null while there is none. */
export const parseNumber = (text: string) => {
  const terms = maskNumber(text).match(/[+-]?[\d.]*\d[\d.]*/g);
  if (!terms) return null;
  return Number(terms.reduce((sum, term) => sum + Number(term), 0).toFixed(DECIMALS));
};
