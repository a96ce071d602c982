export type Format = 'bold' | 'italic' | 'strike';

const LETTER = String.raw`[\p{L}\p{N}]`;

/**
 * `plain` is the sign where it says nothing but itself. The letters between are taken by the run: one by one a long text
 * would fill what the phones' engine has for it.
 */
const createFormat = (format: Format, sign: string, plain: string) => ({
  format,
  pattern: new RegExp(
    String.raw`(?!${plain})(${sign}{1,3})(?!\s)([^${sign}\n]*(?:${plain}[^${sign}\n]*)*)(?<![${sign}\s])(?!${plain})(${sign})`,
    'gu',
  ),
});

/**
 * How people mark what they write: *bold*, _italic_, ~struck through~. Each match has its opening signs, what they mark and
 * the closing one. "2 * 3 * 4", "old_sea_map" and "~50 to ~60" stay as they are: a sign that marks something touches it, and an
 * underscore between letters belongs to the word.
 */
export const FORMATS = [
  createFormat('bold', String.raw`\*`, String.raw`(?<=\s)\*(?=\s)`),
  createFormat('italic', '_', `(?<=${LETTER}_{0,2})_{1,3}(?=${LETTER})`),
  createFormat('strike', '~', String.raw`(?<=\s)~(?=\s)`),
];
