import type { LfpType } from '../../core/constants';
import { TIMEZONE_TABLE } from '../../messaging/listings/options/timeZones';
import type { StoredFilter } from './lfpFilters';

/** The types that are ticked: the first filter lists them, the filters screen stores a tick for each. */
export const getChosenTypes = ({ types }: Pick<StoredFilter, 'types'>): LfpType[] => {
  if (Array.isArray(types)) return [...types];
  return (Object.entries(types ?? {}) as [LfpType, boolean][]).flatMap(([type, isChosen]) =>
    isChosen ? [type] : [],
  );
};

/** As the search takes it: offsets in place of rows, and no condition where nothing is chosen. */
export const getServerFilters = (filters: StoredFilter) => {
  const offsets = (filters.timezoneOffset ?? []).flatMap(row => TIMEZONE_TABLE[row]?.offset ?? []);
  return {
    ...filters,
    types: getChosenTypes(filters),
    timezoneOffset: [...new Set(offsets)],
    playerSlots: filters.playerSlots || null,
  };
};

/** How many conditions are set; the types are shown on their own. */
export const countFilters = ({
  rpg,
  language,
  timezoneOffset,
  mature,
  newPlayers,
  playerSlots,
}: StoredFilter) =>
  [
    rpg?.length,
    language?.length,
    timezoneOffset?.length,
    mature !== null,
    newPlayers !== null,
    playerSlots > 0,
  ].filter(Boolean).length;
