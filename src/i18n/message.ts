import { IntlMessageFormat } from 'intl-messageformat';
import type { Message } from './catalog';

/**
 * ICU messages with slots. A slot `[[name]]` is an argument whose value may be anything, a component for example; as
 * slots are found in the message and not in the finished text, a user's name that holds "[[user]]" stays as typed.
 */

type Element = ReturnType<IntlMessageFormat['getAst']>[number];

const LITERAL = 0;
const SLOT = /\[\[(\w+)\]\]/g;

/** Shorter texts fit into a line of a phone. */
const LINE = 40;

/** So that no line ends within the word "e-mail". */
const holdWord = (text: string) => (text.length > LINE ? text.replace(/(\be)-(?=mail)/gi, '$1\u2011') : text);

export const parseMessage = ({ text, language }: Message) =>
  new IntlMessageFormat(holdWord(text.replace(SLOT, '{$1}')), language, undefined, { ignoreTag: true });

/** The names of the arguments and slots of a parsed message, those inside its branches included. */
export const getArguments = (elements: Element[]): string[] => [
  ...new Set(
    elements.flatMap(element => {
      if ('options' in element) {
        const branches = Object.values(element.options).flatMap(branch => getArguments(branch.value));
        return [element.value, ...branches];
      }
      return 'value' in element && element.type !== LITERAL ? [element.value] : [];
    }),
  ),
];

const compile = (message: Message) => {
  const format = parseMessage(message);
  // The formatter refuses a message that lacks a value; to the reader a gap is better than the bare message.
  const gaps = Object.fromEntries(getArguments(format.getAst()).map(name => [name, '']));
  return (values?: object) => format.formatToParts({ ...gaps, ...values }).map(part => part.value);
};

const compiled = new Map<string, ReturnType<typeof compile>>();

/** Most messages are plain, and the first screen draws hundreds of them. */
const HAS_SYNTAX = /[{}[\]']/;

/** The pieces in reading order: texts, and the values that are neither text nor number. */
export const formatMessage = (message: Message, values?: object): unknown[] => {
  if (!HAS_SYNTAX.test(message.text)) return [holdWord(message.text)];
  const id = `${message.language} ${message.text}`;
  try {
    const format = compiled.get(id) ?? compile(message);
    compiled.set(id, format);
    return format(values);
  } catch {
    return [message.text]; // a downloaded catalog may be broken, or write a name as a date
  }
};
