const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};
const CHARACTERS = new Map(Object.entries(ENTITIES).map(([character, entity]) => [entity, character]));

/** A text as it is stored: trimmed, and escaped so that no tag in it is the user's. */
export const prepareText = (text?: string | null) =>
  (text ?? '').trim().replace(/[&<>"']/g, character => ENTITIES[character] ?? character);

/** Turns back what `prepareText` escaped, for editing, copying and rolling. */
export const unescapeText = (text: string) =>
  text.replace(/&(?:amp|lt|gt|quot|#39);/g, entity => CHARACTERS.get(entity) ?? entity);

/** Rolls hold comparisons among their tags: "d100<=45" and "or(d20<d6, d20>18)" stay whole. */
export const stripHtml = (text?: string | null) => (text ?? '').replace(/<\/?[a-z]+(?:\s[^<>]*)?\/?>/gi, '');

/** Without one tag at the very start and one at the very end. */
export const stripSurroundingHtml = (text?: string | null) => {
  let inner = text ?? '';
  if (inner.startsWith('<')) inner = inner.slice(inner.indexOf('>') + 1);
  if (inner.endsWith('>')) {
    const start = inner.indexOf('<', inner.lastIndexOf('>', inner.length - 2) + 1);
    if (start >= 0) inner = inner.slice(0, start);
  }
  return inner;
};

export const stripHtmlAndUnescape = <Text extends string | null | undefined>(text: Text) =>
  text ? stripHtml(unescapeText(text)) : text;

/** Cuts what is longer than `maximum` and says so with "...". */
export const limitText = <Text>(text: Text, maximum?: number) => {
  if (text === undefined || text === null || text === '' || !maximum) return text;
  const written = String(text);
  // Half of an emoji is no text that a push service takes.
  return written.length > maximum
    ? `${written.slice(0, maximum).replace(/[\uD800-\uDBFF]$/, '')}...`
    : written;
};
