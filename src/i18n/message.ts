import type { Message } from './catalog';

/**
 * ICU messages, as far as texts need them: values, and choices by a number or a word. A slot `[[name]]` is a value that may
 * be anything, a component for example; as slots are found in the message and not in the finished text, a user's name that
 * holds "[[user]]" stays as typed.
 */

interface Value {
  name: string;
  /** The parts for each value that has its own, as "=1", "few" or "you", and for all others. */
  choice?: { kind: 'plural' | 'select'; branches: Map<string, Part[]> };
  /** Stands as "#" in the parts of a plural. */
  isCount?: boolean;
}
export type Part = string | Value;

const SLOT = /\[\[(\w+)\]\]/g;
const PLAIN = /[^{}#']+/y;
/** Signs between apostrophes stand for themselves. One apostrophe alone is one, and so are two. */
const QUOTED = /'([{}](?:[^']|'')*)(?:'|$)|''?/y;
const QUOTED_IN_PLURAL = /'([{}#](?:[^']|'')*)(?:'|$)|''?/y;
const VALUE = /\{\s*(\w+)\s*(?:\}|,\s*(plural|select)\s*,)/y;
const BRANCH = /\s*(=\d+|\w+)\s*\{/y;
const END = /\s*\}/y;

/** Fails for a text that is no such message. */
export const parseMessage = (text: string): Part[] => {
  const source = text.replace(SLOT, '{$1}');
  let at = 0;
  const take = (pattern: RegExp) => {
    pattern.lastIndex = at;
    const found = pattern.exec(source);
    if (found) at = pattern.lastIndex;
    return found;
  };
  const mustTake = (pattern: RegExp) => {
    const found = take(pattern);
    if (!found) throw new Error(`Unexpected "${source.slice(at)}" in "${text}"`);
    return found;
  };

  const readValue = (): Value => {
    const [, name = '', kind] = mustTake(VALUE);
    if (kind !== 'plural' && kind !== 'select') return { name };
    const branches = new Map<string, Part[]>();
    do {
      const [, when = ''] = mustTake(BRANCH);
      branches.set(when, readParts(true, kind === 'plural' ? name : undefined));
      mustTake(END);
    } while (!take(END));
    if (!branches.has('other')) throw new Error(`"${text}" has nothing for other values of "${name}"`);
    return { name, choice: { kind, branches } };
  };

  const readParts = (isBranch: boolean, counted?: string): Part[] => {
    const parts: Part[] = [];
    while (at < source.length) {
      const sign = source[at];
      if (sign === '}' && isBranch) break;
      if (sign === '{') parts.push(readValue());
      else if (sign === "'") {
        const [, quoted] = mustTake(counted ? QUOTED_IN_PLURAL : QUOTED);
        parts.push(quoted?.replaceAll("''", "'") ?? "'");
      } else if (sign === '#' || sign === '}') {
        at++;
        parts.push(sign === '#' && counted ? { name: counted, isCount: true } : sign);
      } else parts.push(mustTake(PLAIN)[0]);
    }
    return parts;
  };
  return readParts(false);
};

/** The names of all values that a message may ask for. */
export const getNames = (parts: Part[]): string[] => [
  ...new Set(
    parts.flatMap(part =>
      typeof part === 'string'
        ? []
        : [part.name, ...[...(part.choice?.branches.values() ?? [])].flatMap(getNames)],
    ),
  ),
];

const rules = new Map<string, Intl.PluralRules>();
const getForm = (language: string, count: number) => {
  const own = rules.get(language) ?? new Intl.PluralRules(language);
  rules.set(language, own);
  return own.select(count);
};

type Values = Readonly<Record<string, unknown>>;

const fill = (parts: Part[], values: Values, language: string): unknown[] =>
  parts.flatMap(part => {
    if (typeof part === 'string') return [part];
    const value = values[part.name];
    if (part.isCount) return [Number(value).toLocaleString(language)];
    // To the reader a gap is better than the bare message.
    if (!part.choice) return [typeof value === 'number' ? String(value) : value || ''];
    const { kind, branches } = part.choice;
    const branch =
      kind === 'select'
        ? branches.get(String(value))
        : (branches.get(`=${String(value)}`) ?? branches.get(getForm(language, Number(value))));
    return fill(branch ?? branches.get('other') ?? [], values, language);
  });

const joinTexts = (parts: unknown[]) =>
  parts.reduce<unknown[]>((joined, part) => {
    const last = joined.at(-1);
    if (typeof last !== 'string' || typeof part !== 'string') return [...joined, part];
    return [...joined.slice(0, -1), last + part];
  }, []);

/** Most messages are plain, and the first screen draws hundreds of them. */
const HAS_SYNTAX = /[{}[\]']/;
const parsed = new Map<string, Part[]>();

/** The pieces in reading order: texts, and the values that are neither text nor number. */
export const formatMessage = ({ text, language }: Message, values: object = {}): unknown[] => {
  if (!HAS_SYNTAX.test(text)) return [text];
  try {
    const parts = parsed.get(text) ?? parseMessage(text);
    parsed.set(text, parts);
    return joinTexts(fill(parts, values as Values, language));
  } catch {
    return [text]; // a downloaded catalog may be broken
  }
};
