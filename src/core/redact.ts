/** Fields whose values are people's own words, names, addresses or keys. */
const PRIVATE_FIELD =
  /(?<!con)text|name|mail|phone|number|pass|token|secret|credential|message|description|why|reply/i;

/** With a bound on the name: a long text without blanks would else be searched again from each of its characters. */
const MAIL_ADDRESS = /[^\s@"'<>(),:;]{1,64}@[^\s@"'<>(),:;]+\.[^\s@"'<>(),:;]+/g;
/** Push and sign-in tokens are far longer than any id. */
const TOKEN = /[\w.:~+=-]{60,}/g;

const MAX_DEPTH = 4;

export const redactText = (text: string) => text.replace(MAIL_ADDRESS, '[mail]').replace(TOKEN, '[token]');

const isError = (value: object): value is Error => value instanceof Error;

/** A copy that may be written into a log. */
export const redact = (value: unknown, depth = 0): unknown => {
  if (typeof value === 'string') return redactText(value);
  if (typeof value === 'function') return '[function]';
  if (typeof value !== 'object' || value === null || value instanceof Date) return value;
  if (depth === MAX_DEPTH) return '[more]';
  if (isError(value)) {
    const code = 'code' in value ? value.code : undefined;
    return { name: value.name, code, message: redactText(value.message) };
  }
  if (Array.isArray(value)) return value.map(item => redact(item, depth + 1));
  return Object.fromEntries(
    Object.entries(value).map(([key, item]) => [
      key,
      PRIVATE_FIELD.test(key) ? '[private]' : redact(item, depth + 1),
    ]),
  );
};
