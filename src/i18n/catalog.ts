/** Catalogs are plain nested records, and finding a text in them is the same for the app and the server. */

export type Namespace = 'shared' | 'client' | 'news' | 'guides' | 'server';
export interface Catalog {
  [name: string]: string | Catalog;
}
export type CatalogIndex = Partial<Record<Namespace, Catalog>>;

export interface Message {
  text: string;
  /** Of the catalog that supplied it: plural forms follow this one. */
  language: string;
}

export const fallback = 'en';

const KEY = /^(shared|client|news|guides|server):(.+)$/;

/** One of these languages for a tag from outside: the same, else one of its family. */
export const chooseLanguage = (ids: readonly string[], tag = '') => {
  const [family] = tag.split('-');
  return [tag, family].find(id => id && ids.includes(id)) ?? ids.find(id => id.split('-')[0] === family);
};

/** The languages to look a text up in: the tag, its base language, English. */
export const getCandidates = (language: string) => [
  ...new Set([language, language.replace(/-.*/, ''), fallback]),
];

const findText = (catalog: Catalog | undefined, path: string) => {
  let found: string | Catalog | undefined = catalog;
  for (const name of path.split('.')) {
    found = typeof found === 'object' && Object.hasOwn(found, name) ? found[name] : undefined;
  }
  return typeof found === 'string' ? found : undefined;
};

export const findMessage = (
  key: string,
  language: string,
  getCatalog: (language: string, namespace: Namespace) => Catalog | undefined,
): Message | undefined => {
  const [, namespace, path] = KEY.exec(key) ?? [];
  if (!namespace || !path) return undefined;
  for (const candidate of getCandidates(language)) {
    const text = findText(getCatalog(candidate, namespace as Namespace), path);
    if (text !== undefined) return { text, language: candidate };
  }
  return undefined;
};
