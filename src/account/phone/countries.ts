/*
 * Builds the options of a country picker from the table of countries-list. Each title joins the
 * flag, the name in the given language and the calling code, and the country's other names go
 * along as words.
 */
import { countries, getEmojiFlag, type TCountryCode } from 'countries-list';
import { createCountryNames, getOtherNames } from '../../i18n/countryNames';

export type CountryCode = TCountryCode;

export const getFlag = (code: CountryCode) => getEmojiFlag(code);

/** With the plus; a country may have several, of which the first counts. */
export const getCallingCode = (code: CountryCode) => `+${countries[code].phone[0]}`;

export const getCountryOptions = (language: string) => {
  const getName = createCountryNames(language, code => countries[code]);
  // Object.keys gives plain strings, hence the cast. The filter comes first, because a country
  // with an empty phone list would be titled "(+undefined)".
  return (Object.keys(countries) as CountryCode[])
    .filter(code => countries[code].phone[0])
    .map(code => ({
      key: code,
      title: `${getFlag(code)} ${getName(code)} (${getCallingCode(code)})`,
      words: getOtherNames(code, countries[code]),
    }));
};
