/** A part of a text with what is to be known of it: a style, a link, a roll. */
export interface MarkedPart<Mark> {
  mark: Mark;
  parts: Part<Mark>[];
}
export type Part<Mark> = string | MarkedPart<Mark>;

export interface Rule<Mark> {
  /** With the flag "g". */
  pattern: RegExp;
  /** What stands for a match. `parse` hands a text on to the rules after this one; the rest is finished. */
  read(match: RegExpExecArray, parse: (text: string) => Part<Mark>[]): Part<Mark>[];
}

/**
 * Cuts a text by patterns: each rule looks for its matches only in what the rules before it have left. Messages, rolls,
 * help texts and the highlighting of the chat input are all read by this.
 */
export const parseText = <Mark>(text: string, rules: readonly Rule<Mark>[], first = 0): Part<Mark>[] => {
  const rule = rules[first];
  if (!rule || !text) return text ? [text] : [];
  const parse = (part: string) => parseText(part, rules, first + 1);
  const parts: Part<Mark>[] = [];
  let end = 0;
  for (const match of text.matchAll(rule.pattern)) {
    parts.push(...parse(text.slice(end, match.index)), ...rule.read(match, parse));
    end = match.index + match[0].length;
  }
  parts.push(...parse(text.slice(end)));
  return parts;
};
