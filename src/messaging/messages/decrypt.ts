import { cbc } from '@noble/ciphers/aes.js';
import { md5 } from '@noble/hashes/legacy.js';

const KEY_LENGTH = 32;
const VECTOR_LENGTH = 16;
/** A marker of 8 bytes, a salt of 8 bytes, then the text. */
const SALT_START = 8;
const TEXT_START = 16;

const join = (...parts: Uint8Array[]) => Uint8Array.from(parts.flatMap(part => [...part]));

/** As OpenSSL makes them from a passphrase: rounds of MD5, each over the one before. */
const deriveKey = (passphrase: Uint8Array, salt: Uint8Array) => {
  let round: Uint8Array = new Uint8Array();
  let bytes: Uint8Array = new Uint8Array();
  while (bytes.length < KEY_LENGTH + VECTOR_LENGTH) {
    round = md5(join(round, passphrase, salt));
    bytes = join(bytes, round);
  }
  return [bytes.slice(0, KEY_LENGTH), bytes.slice(KEY_LENGTH, KEY_LENGTH + VECTOR_LENGTH)] as const;
};

/** Throws when the text was not enciphered for this message. */
export const decryptMessage = (
  campaignId: string,
  messageId: string,
  cipherText: unknown,
  constant: string,
) => {
  if (typeof cipherText !== 'string') throw new TypeError('There is no text to decipher');
  const bytes = Uint8Array.from(atob(cipherText), character => character.charCodeAt(0));
  const passphrase = new TextEncoder().encode(messageId + constant + campaignId);
  const [key, vector] = deriveKey(passphrase, bytes.slice(SALT_START, TEXT_START));
  return new TextDecoder('utf-8', { fatal: true }).decode(cbc(key, vector).decrypt(bytes.slice(TEXT_START)));
};
