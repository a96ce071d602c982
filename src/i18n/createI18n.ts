import humanize from 'humanize-duration';
import {
  type BackendModule,
  createInstance,
  type InitOptions,
  type LanguageDetectorAsyncModule,
} from 'i18next';
import { cloneElement, isValidElement, type ReactNode } from 'react';
import { persist } from '../core/persist';
import {
  type Catalog,
  type CatalogIndex,
  defaultNamespace,
  fallback,
  findMessage,
  type Namespace,
} from './catalog';
import { createDateLocale } from './dateLocale';
import dates from './dates';
import type { TextKey } from './keys';
import { LANGUAGES, type Language } from './languages';
import { formatMessage } from './message';

export type PlainValues = Record<string, string | number | null | undefined>;

interface I18nOptions {
  languages?: Record<string, Language>;
  getStoredLocale?: () => string | null | undefined;
  getDeviceLocales?: () => string[];
  onError?: (error: unknown) => void;
}

const withKey = (part: ReactNode, index: number) =>
  isValidElement(part) && part.key === null ? cloneElement(part, { key: index }) : part;

const ignore = () => undefined;
const loadNothing = async (): Promise<CatalogIndex> => ({});

/** i18next loads the catalogs and knows the language; finding and formatting a text is shared with the server. */
export const createI18n = ({
  languages = LANGUAGES,
  getStoredLocale = ignore,
  getDeviceLocales = () => [],
  onError = ignore,
}: I18nOptions = {}) => {
  const engine = createInstance();
  const dateLocale = createDateLocale(languages);
  const listeners = new Set<() => void>();
  let version = 0;

  const languageDetector: LanguageDetectorAsyncModule = {
    type: 'languageDetector',
    async: true,
    callbackApi: true,
    detect: report => report(getStoredLocale() ?? getDeviceLocales()[0] ?? fallback),
  };

  const catalogBackend: BackendModule = {
    type: 'backend',
    callbackApi: true,
    init: ignore,
    read: (language, namespace, report) => {
      const load = languages[language]?.translationFileLoader ?? loadNothing;
      const take = (index: CatalogIndex) => report(null, index[namespace as Namespace]);
      // It stands in for all others, and without any words nobody can use the app: who starts waits for it.
      if (language === fallback) return void persist(load).then(take);
      load().then(take, error => {
        onError(error);
        report(error, true); // true: it is asked for again when the language is chosen again
        if (namespace === defaultNamespace)
          void persist(load).then(() => engine.changeLanguage(engine.language));
      });
    },
  };

  /** Dates and durations stand in the middle of texts: as long as a language has none, they are English too. */
  const getTextLanguage = () => engine.resolvedLanguage ?? fallback;

  /** Screens draw their texts again. */
  const announce = () => {
    version++;
    for (const listener of listeners) listener();
  };

  const followLanguage = async () => {
    announce();
    const before = dates.locale();
    await dateLocale.setLocale(dates, getTextLanguage());
    if (dates.locale() !== before) announce();
  };

  engine.on('languageChanged', () => void followLanguage().catch(onError));

  /** Without a language the stored one is taken, else the device's. */
  const init = async ({ lng, ...options }: Omit<InitOptions, 'lng'> & { lng?: string | null } = {}) => {
    await engine
      .use(languageDetector)
      .use(catalogBackend)
      .init({
        maxRetries: 0, // English shows meanwhile
        ...options,
        lng: lng ?? undefined,
        fallbackLng: fallback,
        ns: [defaultNamespace, 'client', 'news', 'guides'],
        defaultNS: defaultNamespace,
      });
  };

  const find = (key: string) =>
    engine.language
      ? findMessage(key, engine.language, (language, namespace) =>
          engine.getResourceBundle(language, namespace),
        )
      : undefined;

  /** A text that is no key of a catalog comes back as it is, so users' own texts may pass through. */
  function t(key: TextKey, values?: PlainValues): string;
  /** With a component for one of the text's slots: a list of texts and components. */
  function t(key: TextKey, values: Record<string, ReactNode>): ReactNode;
  function t(key: string, values?: Record<string, ReactNode>) {
    const message = find(key);
    if (!message) return key;
    const parts = formatMessage(message, values) as ReactNode[];
    return parts.length > 1 ? parts.map(withKey) : (parts[0] ?? '');
  }

  /** Until the app is closed; the translators' screen shows unfinished catalogs with it. */
  const addResourceBundle = async (
    language: string,
    namespace: Namespace,
    catalog: Catalog,
    deep?: boolean,
    overwrite?: boolean,
  ) => {
    await engine.loadLanguages(language); // the app's own catalog lies below, whatever is called first
    engine.addResourceBundle(language, namespace, catalog, deep, overwrite);
    announce();
  };

  return {
    init,
    /** Texts show as their keys again, as they do before `init`. */
    close() {
      engine.language = '';
      announce();
    },
    t,
    exists: (key: string): key is TextKey => find(key) !== undefined,
    changeLanguage: async (language: string) => {
      await engine.changeLanguage(language);
    },
    addResourceBundle,
    dateLocale,
    humanizeDuration: (milliseconds: number, options?: humanize.Options) =>
      humanize(milliseconds, {
        language: languages[getTextLanguage()]?.humanizeLocaleName ?? 'en',
        ...options,
      }),
    get localeObj() {
      return languages[engine.language ?? fallback];
    },
    /** The first of the language's candidates that has texts. */
    get resolvedLanguage() {
      return engine.resolvedLanguage;
    },
    subscribe: (listener: () => void) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    getVersion: () => version,
  };
};
type I18n = ReturnType<typeof createI18n>;
export type Translate = I18n['t'];
