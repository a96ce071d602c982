/*
 * Holds a table that ties each language id to its names in other services and to loaders for its
 * texts and date words, and matches a device's tag against the ids of that table. Reading the
 * table loads no catalog: a loader has to be called and awaited first. The key of an entry equals
 * its id, so an id found by findLanguage can be used to look up the entry.
 */
import { type CatalogIndex, chooseLanguage } from './catalog';
import { englishDates } from './dates';

/**
 * A type-only import: it is erased when compiled, so it does not pull the date words into the
 * bundle.
 */
type DateLocale = typeof import('dayjs/locale/en');

/**
 * The names differ between services, so one can't stand in for another: Argentine Spanish is
 * 'es-AR' for its texts but 'es' for dates and machine translation.
 */
export interface Language {
  id: string;
  /** In the language itself. */
  name: string;
  /**
   * A function and not a promise, because a promise here would start the download as soon as the
   * table is built.
   */
  translationFileLoader: () => Promise<CatalogIndex>;
  dateLocaleLoader: () => Promise<DateLocale>;
  /**
   * Spelled as dayjs spells it, in lower case: 'pt-br', where the id is 'pt-BR'.
   */
  dateLocaleName: string;
  /**
   * A closed set without regions, so 'pt-BR' has to give 'pt' and 'es-AR' has to give 'es'.
   */
  humanizeLocaleName: 'de' | 'en' | 'es' | 'it' | 'pt' | 'ru';
  crowdinName: string;
  googleTranslate: string;
  azureTranslate: string;
  playStore?: string;
}

/** Every language of the app. Its catalogs and its date words are loaded when it is first chosen. */
export const LANGUAGES: Record<string, Language> = {
  de: {
    id: 'de',
    name: 'Deutsch',
    translationFileLoader: () => import('./de/texts-de').then(index => index.default),
    dateLocaleLoader: () => import('dayjs/locale/de').then(locale => locale.default),
    dateLocaleName: 'de',
    humanizeLocaleName: 'de',
    crowdinName: 'de',
    googleTranslate: 'de',
    azureTranslate: 'de',
    playStore: 'de-DE',
  },
  en: {
    id: 'en',
    name: 'English',
    translationFileLoader: () => import('./en/texts-en').then(index => index.default),
    // These words are imported at the top already; async merely gives them the promise that the
    // type asks for.
    dateLocaleLoader: async () => englishDates,
    dateLocaleName: 'en',
    humanizeLocaleName: 'en',
    crowdinName: 'en',
    googleTranslate: 'en',
    azureTranslate: 'en',
  },
  es: {
    id: 'es',
    name: 'Español',
    translationFileLoader: () => import('./es/texts-es').then(index => index.default),
    dateLocaleLoader: () => import('dayjs/locale/es').then(locale => locale.default),
    dateLocaleName: 'es',
    humanizeLocaleName: 'es',
    crowdinName: 'es-ES',
    googleTranslate: 'es',
    azureTranslate: 'es',
  },
  'es-AR': {
    id: 'es-AR',
    name: 'Español (Argentina)',
    translationFileLoader: () => import('./es-AR/texts-es-AR').then(index => index.default),
    // The same module as for 'es', so dateLocaleName below has to be 'es' too.
    dateLocaleLoader: () => import('dayjs/locale/es').then(locale => locale.default),
    dateLocaleName: 'es',
    humanizeLocaleName: 'es',
    crowdinName: 'es-AR',
    googleTranslate: 'es',
    azureTranslate: 'es',
  },
  it: {
    id: 'it',
    name: 'Italiano',
    translationFileLoader: () => import('./it/texts-it').then(index => index.default),
    dateLocaleLoader: () => import('dayjs/locale/it').then(locale => locale.default),
    dateLocaleName: 'it',
    humanizeLocaleName: 'it',
    crowdinName: 'it',
    googleTranslate: 'it',
    azureTranslate: 'it',
  },
  'pt-BR': {
    id: 'pt-BR',
    name: 'Português (Brasil)',
    translationFileLoader: () => import('./pt-BR/texts-pt-BR').then(index => index.default),
    dateLocaleLoader: () => import('dayjs/locale/pt-br').then(locale => locale.default),
    dateLocaleName: 'pt-br',
    humanizeLocaleName: 'pt',
    crowdinName: 'pt-BR',
    googleTranslate: 'pt',
    azureTranslate: 'pt',
  },
  ru: {
    id: 'ru',
    name: 'Русский',
    translationFileLoader: () => import('./ru/texts-ru').then(index => index.default),
    dateLocaleLoader: () => import('dayjs/locale/ru').then(locale => locale.default),
    dateLocaleName: 'ru',
    humanizeLocaleName: 'ru',
    crowdinName: 'ru',
    googleTranslate: 'ru',
    azureTranslate: 'ru',
  },
};

/** The app's language for a device's tag: the same, else one of its family. */
export const findLanguage = (tag?: string) => chooseLanguage(Object.keys(LANGUAGES), tag);
