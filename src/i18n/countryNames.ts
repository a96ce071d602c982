import type { TCountryCode } from 'countries-list';

/** By its two letters. */
export type Country = TCountryCode;

/** Its English name, and the one that it gives itself. Each screen takes them from the list that it has anyway. */
interface OwnNames {
  name: string;
  native: string;
}
type GetOwnNames = (country: Country) => OwnNames;

/** Countries in the words of a language. Phones know none: there each has the name that it gives itself. */
export const createCountryNames = (language: string, getOwnNames: GetOwnNames) => {
  const names = 'DisplayNames' in Intl ? new Intl.DisplayNames(language, { type: 'region' }) : undefined;
  return (country: Country) =>
    names?.of(country) ?? getOwnNames(country)[language === 'en' ? 'name' : 'native'];
};

/** As people call some countries, which no list does. */
const USUAL_NAMES: Partial<Record<Country, string>> = {
  AE: 'UAE',
  GB: 'UK England Inglaterra Inghilterra Англия',
  NL: 'Holland Holanda Olanda Голландия',
  US: 'USA EUA EEUU США America',
};

/** A country is also sought by its English name, by the one that it gives itself, and by what people call it. */
export const getOtherNames = (country: Country, { name, native }: OwnNames) =>
  [name, native, USUAL_NAMES[country]].join(' ');
