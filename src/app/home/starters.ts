import orderBy from 'lodash/orderBy';
import type { FoundListing } from '../../core/callables';
import { LFP_BASE_FILTER, LFP_TYPES } from '../../core/constants';
import dayjs from '../../i18n/dates';

/** The app's languages as listings name them. */
export const STARTER_LANGUAGE_NAMES: Readonly<Record<string, string>> = {
  en: 'English',
  de: 'Deutsch',
  es: 'Español',
  'es-AR': 'Español',
  it: 'Italiano',
  'pt-BR': 'Português (Brasil)',
  ru: 'Pусский', // with a Latin P, as in the list of languages that listings choose from
};

const MAX_STARTERS = 7;
const LEAST_ALIGNMENT = -33;

const getLanguageNames = (language: string) => {
  const own = STARTER_LANGUAGE_NAMES[language];
  const { en = '' } = STARTER_LANGUAGE_NAMES;
  return own && own !== en ? [en, own] : [en];
};

/** Campaigns for newcomers, of game masters who have been here for a while and get on with people. */
export const getStarterFilters = (language: string, now: Date) => ({
  ...LFP_BASE_FILTER,
  newPlayers: true,
  types: [LFP_TYPES.RPG],
  language: getLanguageNames(language),
  ownerCreatedAt: dayjs(now).subtract(2, 'month').valueOf(),
  ownerAlignmentGe: LEAST_ALIGNMENT,
  ownerAlignmentLc: LEAST_ALIGNMENT,
});

/** Those in the user's own language come before the English ones. */
export const chooseStarters = (listings: readonly FoundListing[], language: string) => {
  const withPicture = listings.filter(({ avatarUrl }) => avatarUrl);
  const own = STARTER_LANGUAGE_NAMES[language];
  return orderBy(withPicture, listing => listing.language !== own).slice(0, MAX_STARTERS);
};
