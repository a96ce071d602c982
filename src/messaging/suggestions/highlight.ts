import { diceFunctions } from '../dice/functions';
import { FORMATS, type Format } from '../text/formats';
import { WEB_AND_MAIL_REGEX } from '../text/links';
import { ATTRIBUTE_CHAR, ATTRIBUTES_REGEX, FUNCTION_CHAR, MACRO_CHAR, MACROS_REGEX } from '../text/markers';
import { type Part, parseText, type Rule } from '../text/parseText';
import { EXPRESSIONS_REGEX } from './cursor';
import type { SuggestionsMap, SuggestionsOptions } from './types';

/** What a stretch of a text that is being written means. A "sign" is one that the sent message will not show. */
export type HighlightMark =
  'sign' | 'link' | 'expression' | 'reference' | 'macro' | 'dice' | 'function' | Format;
type HighlightPart = Part<HighlightMark>;
type HighlightRule = Rule<HighlightMark>;

const mark = (name: HighlightMark, ...parts: HighlightPart[]): HighlightPart => ({ mark: name, parts });

const COMPARE = '(?:>=|<=|[><=])';
/** A number of dice with what is done to them: exploded, dropped or kept, counted, rerolled, sorted. */
const DICE_TERMS = new RegExp(
  String.raw`\d{0,9}(?:[dD]\d+(?:!p?${COMPARE}?\d*|[dk][lhm]?\d*|${COMPARE}\d+f?${COMPARE}?\d*|(?:ro?${COMPARE}?\d*)+|s[ad]|a)?|dF${COMPARE}?\d*)`,
  'g',
);

const LINKS: HighlightRule = { pattern: WEB_AND_MAIL_REGEX, read: ([link]) => [mark('link', link)] };

const DICE: HighlightRule[] = [
  { pattern: DICE_TERMS, read: ([term]) => [mark('dice', term)] },
  {
    pattern: /\w+/g,
    read: ([word]) => [Object.hasOwn(diceFunctions, word.toLowerCase()) ? mark('function', word) : word],
  },
];

/** Only a command that will be replaced: the map knows it as it was typed. */
const createCommandsParser = (
  pattern: RegExp,
  sign: string,
  name: HighlightMark,
  map: SuggestionsMap,
): HighlightRule => ({
  pattern,
  read: ([command], parse) =>
    map.has(command)
      ? [mark('sign', sign), mark(name, command.slice(1, -1)), mark('sign', sign)]
      : parse(command),
});

const FORMATTING = FORMATS.map(
  ({ format, pattern }): HighlightRule => ({
    pattern,
    read: ([, start = '', marked = '', end = ''], parse) => [
      mark(format, mark('sign', start), ...parse(marked), mark('sign', end)),
    ],
  }),
);

/** Answers what stands where in a text. Its parts, one after the other, are always the text itself. */
export const createHighlighter = (
  map: SuggestionsMap,
  options: SuggestionsOptions = {},
  disableTextFormatting = false,
) => {
  const commands = [
    ...(options[ATTRIBUTE_CHAR]?.hidden
      ? []
      : [createCommandsParser(ATTRIBUTES_REGEX, ATTRIBUTE_CHAR, 'reference', map)]),
    ...(options[MACRO_CHAR]?.hidden ? [] : [createCommandsParser(MACROS_REGEX, MACRO_CHAR, 'macro', map)]),
  ];
  // The stars of a product are no formatting: an expression has rules of its own.
  const inExpression = [...commands, ...(options[FUNCTION_CHAR]?.hidden ? DICE.slice(0, 1) : DICE)];
  if (options.editingDiceExpressions) return (text: string) => parseText(text, inExpression);

  const rules: HighlightRule[] = [
    LINKS,
    {
      pattern: EXPRESSIONS_REGEX,
      read: ([expression]) => [mark('expression', ...parseText(expression, inExpression))],
    },
    ...commands,
    ...(disableTextFormatting ? [] : FORMATTING),
  ];
  return (text: string) => parseText(text, rules);
};
