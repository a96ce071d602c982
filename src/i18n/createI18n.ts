import { cloneElement, isValidElement, type ReactNode } from 'react';
import { persist } from '../core/persist';
import {
  type Catalog,
  type CatalogIndex,
  fallback,
  findMessage,
  getCandidates,
  layCatalogs,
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

/** Knows the language and holds its catalogs; finding and formatting a text is shared with the server. */
export const createI18n = ({
  languages = LANGUAGES,
  getStoredLocale = ignore,
  getDeviceLocales = () => [],
  onError = ignore,
}: I18nOptions = {}) => {
  const dateLocale = createDateLocale(languages);
  const catalogs = new Map<string, CatalogIndex>();
  const requests = new Map<string, Promise<void>>();
  const listeners = new Set<() => void>();
  let version = 0;
  /** A tag; empty until `init` ends. */
  let language = '';
  let changes = 0;

  /** The first of the language's candidates that has texts. */
  const getResolvedLanguage = () =>
    language ? getCandidates(language).find(id => catalogs.has(id)) : undefined;

  /** Screens draw their texts again. */
  const announce = () => {
    version++;
    for (const listener of listeners) listener();
  };

  const followLanguage = async () => {
    announce();
    const before = dates.locale();
    // Dates stand in the middle of texts: as long as a language has none, they are English too.
    await dateLocale.setLocale(dates, getResolvedLanguage() ?? fallback);
    if (dates.locale() !== before) announce();
  };

  const fetchTexts = async (id: string, load: Language['translationFileLoader']) => {
    const take = (index: CatalogIndex) => {
      // Translators' texts may be here already.
      catalogs.set(id, layCatalogs(index, catalogs.get(id) ?? {}));
    };
    // English stands in for all others, and without any words nobody can use the app: who starts waits for it.
    if (id === fallback) return take(await persist(load));
    try {
      take(await load());
    } catch (error) {
      onError(error);
      void persist(load).then(take).then(followLanguage).catch(onError);
    }
    return undefined;
  };

  /** Asks for the shipped texts of a language, once. */
  const loadTexts = (id: string) => {
    const load = languages[id]?.translationFileLoader;
    const request = requests.get(id) ?? (load ? fetchTexts(id, load) : Promise.resolve());
    requests.set(id, request);
    return request;
  };

  const changeLanguage = async (tag: string) => {
    const change = ++changes;
    for (const id of getCandidates(tag)) {
      await loadTexts(id);
      if (catalogs.has(id)) break;
    }
    if (change !== changes) return;
    language = tag;
    void followLanguage().catch(onError);
  };

  const getCatalog = (id: string, namespace: Namespace) => {
    // Our languages hold every text, so English comes only for a translation that has gaps.
    if (!requests.has(id)) void loadTexts(id).then(announce);
    return catalogs.get(id)?.[namespace];
  };
  const find = (key: string) => (language ? findMessage(key, language, getCatalog) : undefined);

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

  return {
    /** Without a language the stored one is taken, else the device's. */
    init: ({ lng }: { lng?: string | null } = {}) =>
      changeLanguage(lng ?? getStoredLocale() ?? getDeviceLocales()[0] ?? fallback),
    /** Texts show as their keys again, as they do before `init`. */
    close() {
      changes++;
      language = '';
      announce();
    },
    t,
    exists: (key: string): key is TextKey => find(key) !== undefined,
    changeLanguage,
    /** Lays texts over the shipped ones until the app is closed; the translators' screen shows unfinished catalogs with it. */
    async addResourceBundle(id: string, namespace: Namespace, catalog: Catalog) {
      await loadTexts(id);
      catalogs.set(id, layCatalogs(catalogs.get(id), { [namespace]: catalog }));
      announce();
    },
    dateLocale,
    get localeObj() {
      return languages[language || fallback];
    },
    get resolvedLanguage() {
      return getResolvedLanguage();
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
