/*
 * Builds the choices for a listing's language, game system and time zone, each with a key to
 * store, a title to show and words to search by. The tables give the stored names, and helpers add
 * translations, other spellings and countries. `useListingOptions` keeps the result until the
 * language or the translator changes, as it goes through whole tables.
 */
import english from 'countries-list/minimal/countries.en.min.json';
import native from 'countries-list/minimal/countries.native.min.json';
import { useMemo } from 'react';
import { type Translate, useTranslation } from '../../i18n';
import { type Country, createCountryNames, getOtherNames } from '../../i18n/countryNames';
import { LFP_LANGUAGES } from '../../messaging/listings/options/languages';
import { RPG_SYSTEMS } from '../../messaging/listings/options/systems';
import { TIMEZONE_TABLE, type TimeZone } from '../../messaging/listings/options/timeZones';
import { getChoiceName } from './names';
import { getLanguageCode, getLanguageWords, getSystemWords } from './words';
import { ZONE_COUNTRIES } from './zoneCountries';

/** "UTC+1" of "(UTC+01:00) Brussels, …", as most people write it. */
const getShortOffset = (text: string) =>
  text.replace(/^\((UTC[+-])0?(\d+):(\d\d)\).*/, (_, sign: string, hours: string, minutes: string) =>
    minutes === '00' ? sign + hours : `${sign}${hours}:${minutes}`,
  );

/**
 * The fallback names of a country, in English and in its own language; they also feed the search
 * words.
 */
const getOwnNames = (country: Country) => ({ name: english[country], native: native[country] });
const getCountryWords = (country: Country) => getOtherNames(country, getOwnNames(country));

/**
 * Takes the language first, so that the country names are set up once for all rows. A zone missing
 * from `ZONE_COUNTRIES` gets no places but is still found by its text, name and offset. For the
 * offset, "(UTC+05:30) …" gives "UTC+5:30" and "(UTC-10:00) …" gives "UTC-10"; a text of another
 * form stays whole.
 */
const createZoneOption = (language: string) => {
  const getName = createCountryNames(language, getOwnNames);
  return ({ text, value, abbr }: TimeZone) => {
    const countries = ZONE_COUNTRIES[value] ?? [];
    const places = countries.map(getName).toSorted(new Intl.Collator(language).compare).join(', ');
    const name = `${value} (${abbr})`;
    return {
      title: text,
      // The zones' own names are English.
      description: language === 'en' ? name : places,
      words: [getShortOffset(text), name, places, ...countries.map(getCountryWords)].join(' '),
    };
  };
};

/** What listings and their filters choose from: found in the words of the app's language, kept as listings name it. */
export const getListingOptions = (t: Translate, language: string) => {
  const createOption = (getWords: (key: string) => string) => (key: string) => ({
    key,
    title: getChoiceName(key, t),
    words: getWords(key),
  });
  // Both time zone lists below share these rows and differ only in `key`: the text in one, the
  // row's index in the other. A row inserted in `TIMEZONE_TABLE` would therefore shift the index
  // of each row after it.
  const zones = TIMEZONE_TABLE.map(createZoneOption(language));
  return {
    language: LFP_LANGUAGES.map(key => ({
      ...createOption(getLanguageWords)(key),
      language: getLanguageCode(key),
    })),
    rpg: RPG_SYSTEMS.map(createOption(getSystemWords)),
    /** A listing stores the text. */
    timezone: zones.map(zone => ({ ...zone, key: zone.title })),
    /** The filters keep the places of rows. */
    timezoneOffset: zones.map((zone, key) => ({ ...zone, key })),
  };
};

export const useListingOptions = () => {
  const { t, i18n } = useTranslation();
  const language = i18n.resolvedLanguage ?? 'en';
  return useMemo(() => getListingOptions(t, language), [t, language]);
};
