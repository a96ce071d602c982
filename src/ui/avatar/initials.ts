import type { AvatarSize } from './sizes';

/** A letter with its accents, or an emoji with all that it is made of; two region signs are one flag. */
const CHARACTER =
  /^(?:[\u{1f1e6}-\u{1f1ff}]{2}|.(?:[\u0300-\u036f\ufe0f\u20e3]|[\u{1f3fb}-\u{1f3ff}]|\u200d.)*)/su;

const getFirst = (word = '') => CHARACTER.exec(word)?.[0].toUpperCase() ?? '';

/** Of the first and the last word; in the smallest avatar of the first alone. */
export const getInitials = (title: string, size?: AvatarSize) => {
  const words = title.split(' ');
  const last = words.length > 1 && size !== 'tiny' ? getFirst(words.at(-1)) : '';
  return getFirst(words[0]) + last;
};
