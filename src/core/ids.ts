import { getSyncTimestamp } from './clock';

/** Ids become keys of dotted paths and of realtime nodes: only letters and digits are safe in both. */
const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';
const ULID_ALPHABET = '0123456789ABCDEFGHJKMNPQRSTVWXYZ';

/** From a strong source: the sign-in's nonce and state are made here too. */
const randomText = (length: number, alphabet: string) => {
  // Bytes above the last whole multiple would make the first characters more likely.
  const limit = 256 - (256 % alphabet.length);
  let text = '';
  while (text.length < length) {
    for (const byte of crypto.getRandomValues(new Uint8Array(length))) {
      if (byte < limit && text.length < length) text += alphabet.charAt(byte % alphabet.length);
    }
  }
  return text;
};

export const generateId = (length = 24) => randomText(length, ALPHABET);

/** For entries inside a document: macros, inventory and sheet-template items. */
export const generateShortId = (length = 10) => generateId(length);

/** An id as the cloud makes it for a new document. */
export const generateFirestoreId = () => generateId(20);

/** Sorts by the time at which it was made. */
export const generateULID = () => {
  let time = getSyncTimestamp().getTime();
  let text = '';
  for (let i = 0; i < 10; i++) {
    text = ULID_ALPHABET.charAt(time % 32) + text;
    time = Math.floor(time / 32);
  }
  return text + randomText(16, ULID_ALPHABET);
};

/** Both bounds included; whole unless a fraction is asked for or a bound has one. */
export const generateNumber = (lower: number, upper: number, fraction = false) =>
  !fraction && Number.isInteger(lower) && Number.isInteger(upper)
    ? lower + Math.floor(Math.random() * (upper - lower + 1))
    : lower + Math.random() * (upper - lower);
