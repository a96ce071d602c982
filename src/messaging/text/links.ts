/*
 * What counts as a link in a text that people wrote. The numbers of a game (hit points, gold, dates, dice) must not turn
 * into telephone numbers, so these need a plus sign or the usual groups.
 */

// Not the punctuation after it, nor a bracket that closes around it: "(see https://example.org/a_(b))."
const IN_BRACKETS = String.raw`\([^\s()<>"]*\)`;
const WEB = String.raw`\b(?:https?://|www\.)(?:${IN_BRACKETS}|[^\s()<>"])*(?:${IN_BRACKETS}|[^\s()<>".,:;!?…'’”*_~\]])`;
// With a bound on the name before the "@": a long word would else be searched again from each of its letters.
const MAIL = String.raw`\b[\w.%+-]{1,64}@[a-z\d-]+(?:\.[a-z\d-]+)*\.[a-z]{2,}\b`;
const PHONE = String.raw`\+\d(?:[ ().-]{0,2}\d){6,14}\b|(?:\(\d{2,4}\)|\b\d{2,4})[ .-]?\d{3,5}[ .-]?\d{4}\b`;

export type LinkKind = 'web' | 'mail' | 'phone';

export const WEB_AND_MAIL_REGEX = new RegExp(`(?<web>${WEB})|(?<mail>${MAIL})`, 'gi');
export const LINKS_REGEX = new RegExp(`${WEB_AND_MAIL_REGEX.source}|(?<phone>${PHONE})`, 'gi');

export const getLinkKind = ({ groups }: RegExpExecArray): LinkKind =>
  groups?.web ? 'web' : groups?.mail ? 'mail' : 'phone';
