import { stripHtml, stripSurroundingHtml, unescapeText } from '../text/escaping';
import { FORMATS, type Format } from '../text/formats';
import { getLinkKind, LINKS_REGEX, type LinkKind } from '../text/links';
import { RESULT_ERROR_REGEX, RESULT_REGEX } from '../text/markers';
import { type Part, parseText, type Rule } from '../text/parseText';

export type MessageMark =
  | { type: 'roll'; markup: string }
  | { type: 'mention'; kind: string; id: string }
  | { type: 'link'; kind: LinkKind; target: string }
  | { type: Format };
type MessagePart = Part<MessageMark>;

/** Begins a roll. */
export const DICE_ICON = '<diceIcon />';

const ROLL = /<diceIcon \/>.*?(?:<\/diceRes>|<\/diceError>)/g;
const MENTION = /\[@(\w+)(?:\|(\w*))?\]/g;
const EVERYTHING = /[^]+/g;

/** Takes the tags out of each line, from its first "<" on. Only the server writes any: those of users are escaped. */
export const stripTags = (text: string) =>
  text.replace(/.+/g, line => {
    const start = line.indexOf('<');
    if (start < 0) return line;
    const end = line.lastIndexOf('>') + 1;
    const isPaired = end > start && line.lastIndexOf('</', end - 2) > line.indexOf('>', start);
    if (isPaired) return line.slice(0, start) + stripHtml(line.slice(start, end)) + line.slice(end);
    const emptyEnd = line.lastIndexOf('/>') + 2;
    return emptyEnd < start + 3
      ? line
      : line.slice(0, start) + stripSurroundingHtml(line.slice(start, emptyEnd)) + line.slice(emptyEnd);
  });

const PLAIN_RULES: Rule<MessageMark>[] = [
  { pattern: ROLL, read: ([markup]) => [{ mark: { type: 'roll', markup }, parts: [] }] },
  // From here on the text is as its writer typed it: an apostrophe must neither end a link nor a stretch in bold.
  { pattern: EVERYTHING, read: ([text], parse) => parse(unescapeText(stripTags(text))) },
  {
    pattern: MENTION,
    read: ([, kind = '', id = '']) => [{ mark: { type: 'mention', kind, id }, parts: [] }],
  },
  {
    pattern: LINKS_REGEX,
    read: match => [
      { mark: { type: 'link', kind: getLinkKind(match), target: match[0] }, parts: [match[0]] },
    ],
  },
];
const FORMATTED_RULES = [
  ...PLAIN_RULES,
  ...FORMATS.map(
    ({ format, pattern }): Rule<MessageMark> => ({
      pattern,
      read: ([, , marked = ''], parse) => [{ mark: { type: format }, parts: parse(marked) }],
    }),
  ),
];

/** What a stored message text shows. */
export const parseMessage = (text: string, disableTextFormatting = false) =>
  parseText(text, disableTextFormatting ? PLAIN_RULES : FORMATTED_RULES);

export const checkHasRoll = (parts: readonly MessagePart[]) =>
  parts.some(part => typeof part !== 'string' && part.mark.type === 'roll');

/** The roll is all that the message says. */
export const checkIsRoll = (parts: readonly MessagePart[]) =>
  checkHasRoll(parts) && parts.filter(part => typeof part !== 'string' || part.trim()).length === 1;

/** What is read of a parsed text, in a line: rolls by their results or as a whole, and nobody who is mentioned. */
export const getWords = (parts: readonly MessagePart[], hasWholeRolls = false): string =>
  parts
    .map(part => {
      if (typeof part === 'string') return part;
      if (part.mark.type !== 'roll') return getWords(part.parts, hasWholeRolls);
      const { markup } = part.mark;
      return `🎲 ${hasWholeRolls ? stripHtml(markup) : getRollOutcome(markup).text}`;
    })
    .join('');

/** A stored text for those who hear it: its rolls as equations, since arrows would be read by their name. */
export const getHeardText = (text?: string | null) =>
  (text ?? '').replaceAll('</i> <b>→</b> ', '</i> = ').replaceAll(' <b>→</b> ', ': ');

/** A stored text from its first roll to its last: who wrote it knows the rest, but not which number is which. */
export const getRolls = (text = '') => /<diceIcon \/>[^]*(?:<\/diceRes>|<\/diceError>)/.exec(text)?.[0] ?? '';

/** The short form of a roll: its result or why there is none. */
export const getRollOutcome = (markup: string) => {
  const result = RESULT_REGEX.exec(markup)?.[1];
  return result === undefined
    ? { isError: true, text: RESULT_ERROR_REGEX.exec(markup)?.[1] ?? '' }
    : { isError: false, text: result };
};
