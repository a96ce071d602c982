import { type BackendModule, createInstance } from 'i18next';
import { cloneElement, isValidElement, type ReactNode } from 'react';
import { createListeners } from '../core/listeners';
import { persist } from '../core/persist';
import {
  type Catalog,
  type CatalogIndex,
  fallback,
  findMessage,
  getCandidates,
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

/** A language's catalogs come as one file, so they are one bundle to i18next. */
const BUNDLE = 'texts';

/** i18next holds the catalogs and knows the language; finding and formatting a text is shared with the server. */
export const createI18n = ({
  languages = LANGUAGES,
  getStoredLocale = ignore,
  getDeviceLocales = () => [],
  onError = ignore,
}: I18nOptions = {}) => {
  const engine = createInstance();
  const dateLocale = createDateLocale(languages);
  const requests = new Map<string, Promise<void>>();
  const { subscribe, tell } = createListeners();
  let version = 0;
  /** Empty until its texts are here. */
  let language = '';

  const getTexts = (id: string) => engine.getResourceBundle(id, BUNDLE) as CatalogIndex | undefined;

  /** The first of the language's candidates that has texts. */
  const getResolvedLanguage = () => (language ? getCandidates(language).find(getTexts) : undefined);

  /** Screens draw their texts again. */
  const announce = () => {
    version++;
    tell();
  };

  const followLanguage = async () => {
    announce();
    const before = dates.locale();
    // Dates stand in the middle of texts: as long as a language has none, they are English too.
    await dateLocale.setLocale(dates, getResolvedLanguage() ?? fallback);
    if (dates.locale() !== before) announce();
  };

  /** Besides the chosen language, whose texts i18next asks for itself. */
  const loadTexts = async (id: string) => {
    if (getTexts(id)) return;
    const request = requests.get(id) ?? engine.reloadResources([id]);
    requests.set(id, request);
    await request;
  };

  const fetchTexts = async (id: string) => {
    const load = languages[id]?.translationFileLoader;
    if (!load) return undefined;
    // English stands in for all others, and without any words nobody can use the app: who starts waits for it.
    if (id === fallback) return persist(load);
    try {
      return await load();
    } catch (error) {
      onError(error);
      const take = (index: CatalogIndex) => {
        engine.addResourceBundle(id, BUNDLE, index, true, false); // translators' texts may be here already
        return followLanguage();
      };
      void persist(load).then(take).catch(onError);
      await loadTexts(fallback);
      throw error;
    }
  };

  const backend: BackendModule = {
    type: 'backend',
    callbackApi: true,
    init: ignore,
    read: (id, _, report) => {
      fetchTexts(id).then(
        texts => report(null, texts),
        error => report(error, null),
      );
    },
  };
  // Without a language it loads nothing yet, and later only what is asked for.
  void engine.use(backend).init({ initAsync: false, ns: BUNDLE, load: 'currentOnly', fallbackLng: false });

  engine.on('languageChanged', id => {
    language = id;
    void followLanguage().catch(onError);
  });

  const changeLanguage = async (tag: string) => {
    await engine.changeLanguage(getCandidates(tag).find(id => languages[id] ?? getTexts(id)));
  };

  const getCatalog = (id: string, namespace: Namespace) => {
    const texts = getTexts(id);
    // Our languages hold every text, so English comes only for a translation that has gaps.
    if (!texts && !requests.has(id)) void loadTexts(id).then(announce);
    return texts?.[namespace];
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
      language = '';
      announce();
    },
    t,
    exists: (key: string): key is TextKey => find(key) !== undefined,
    changeLanguage,
    /** Lays texts over the shipped ones until the app is closed; the translators' screen shows unfinished catalogs with it. */
    async addResourceBundle(id: string, namespace: Namespace, catalog: Catalog) {
      await loadTexts(id);
      engine.addResourceBundle(id, BUNDLE, { [namespace]: catalog }, true, true);
      announce();
    },
    dateLocale,
    get localeObj() {
      return languages[language || fallback];
    },
    get resolvedLanguage() {
      return getResolvedLanguage();
    },
    subscribe,
    getVersion: () => version,
  };
};
type I18n = ReturnType<typeof createI18n>;
export type Translate = I18n['t'];
