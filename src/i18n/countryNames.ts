import english from 'countries-list/minimal/countries.en.min.json';
import native from 'countries-list/minimal/countries.native.min.json';

/** By its two letters. */
export type Country = keyof typeof english;

/** Countries in the words of a language. Phones know none: there each has the name that it gives itself. */
export const createCountryNames = (language: string) => {
  const names = 'DisplayNames' in Intl ? new Intl.DisplayNames(language, { type: 'region' }) : undefined;
  return (country: Country) => names?.of(country) ?? (language === 'en' ? english : native)[country];
};

/** As people call some countries, which no list does. */
const USUAL_NAMES: Partial<Record<Country, string>> = {
  AE: 'UAE',
  GB: 'UK England Inglaterra Inghilterra Англия',
  NL: 'Holland Holanda Olanda Голландия',
  US: 'USA EUA EEUU США America',
};

/** A country is also sought by its English name, by the one that it gives itself, and by what people call it. */
export const getOtherNames = (country: Country) =>
  [english[country], native[country], USUAL_NAMES[country]].join(' ');
