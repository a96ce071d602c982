import type dayjs from 'dayjs';
import type { ConfigType } from 'dayjs';
import { persist } from '../core/persist';
import { CALENDAR_WORDS } from './calendarWords';
import type { Language } from './languages';

type DateLibrary = typeof dayjs;
type Tags = string | readonly string[];

/** Keeps the date library in the app's language. */
export const createDateLocale = (languages: Record<string, Language>) => {
  const loaded = new Set<string>();
  let requests = 0;

  const localeFinder = (tags: Tags) => [tags].flat().flatMap(tag => languages[tag] ?? [])[0];

  const load = async (library: DateLibrary, tags: Tags) => {
    const language = localeFinder(tags);
    if (!language || loaded.has(language.dateLocaleName)) return language;
    const name = language.dateLocaleName;
    const data = { ...(await persist(language.dateLocaleLoader)), calendar: CALENDAR_WORDS[name] };
    library.locale(name, data, true);
    loaded.add(name);
    return language;
  };

  const setLocale = async (library: DateLibrary, tags: Tags) => {
    const request = ++requests;
    const language = await load(library, tags);
    if (language && request === requests) library.locale(language.dateLocaleName);
  };

  const format = (library: DateLibrary, date: ConfigType, pattern: string) => library(date).format(pattern);

  return { localeFinder, load, setLocale, format };
};
