import humanize, { type Options } from 'humanize-duration';
import { i18n, LANGUAGES } from '.';
import { fallback } from './catalog';

/** In the language of the texts. In a file of its own: the sign-in, whose code comes with the page, needs none. */
export const humanizeDuration = (milliseconds: number, options?: Options) =>
  humanize(milliseconds, {
    language: LANGUAGES[i18n.resolvedLanguage ?? fallback]?.humanizeLocaleName ?? 'en',
    ...options,
  });
