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

/** What is typed in a number field: digits with at most one sign before and one point among them. */
export const maskNumber = (text: string) => {
  const [whole = '', ...fraction] = text
    .replaceAll(',', '.')
    .replace(/[^\d.]/g, '')
    .split('.');
  const minus = text.trimStart().startsWith('-') ? '-' : '';
  const digits = whole.slice(0, EXACT_DIGITS);
  return (
    minus +
    digits +
    (fraction.length > 0 ? `.${fraction.join('').slice(0, EXACT_DIGITS - digits.length)}` : '')
  );
};

/** The number typed, or null while there is none. */
export const parseNumber = (text: string) => {
  const masked = maskNumber(text);
  return /\d/.test(masked) ? Number(masked) : null;
};
