/*
 * Turns stored records into form values, form values into what is sent, and a finished save into
 * an analytics event. The functions are pure, so the order of calls and the state before a save
 * are up to the caller.
 */
import pick from 'lodash/pick';
import type { AnalyticsEvent } from '../../core/analyticsEvents';
import { LFP_TYPES, type LfpType, MAX_VALUES } from '../../core/constants';
import type { Campaign, Listing } from '../../data/app';
import { TIMEZONE_TABLE } from '../../messaging/listings/options/timeZones';

export interface ListingValues {
  type: LfpType;
  description?: string;
  language?: string;
  rpg?: string | null;
  timezone?: string | null;
  playerSlots: number;
  newPlayers: boolean;
  mature: boolean;
}

/**
 * A stored 0 for the slots falls back to the full number because of `||`, while an emptied
 * description stays empty and is not replaced by the campaign's.
 */
export const getListingValues = (listing?: Listing, campaign?: Campaign): ListingValues => ({
  type: listing?.type ?? LFP_TYPES.RPG,
  description: listing?.description ?? campaign?.description,
  language: listing?.language,
  rpg: listing?.rpg,
  timezone: listing?.timezone,
  // The owner takes no slot.
  playerSlots: listing?.playerSlots || MAX_VALUES.MEMBERS_PER_CAMPAIGN - 1,
  newPlayers: listing?.newPlayers ?? false,
  mature: listing?.mature ?? false,
});

/** What the server gets. */
export const toListing = (values: ListingValues, enabled: boolean) => {
  // A zone that is not in the table is sent by name, without an offset.
  const zone = values.timezone && TIMEZONE_TABLE.find(({ text }) => text === values.timezone);
  return { ...values, enabled, ...(zone && { timezoneOffset: zone.offset }) };
};

const ENABLED_FACTS = ['type', 'rpg', 'language', 'timezone', 'playerSlots', 'mature', 'newPlayers'] as const;

/** What a save meant, by whether the campaign was listed before it; a first draft means nothing yet. */
export const getLfpEvent = (
  before: boolean | undefined,
  enabled: boolean,
  values: ListingValues,
): [AnalyticsEvent, Record<string, unknown>?] | undefined => {
  if (before && !enabled) return ['LFP_DISABLED'];
  if (!before && enabled) return ['LFP_ENABLED', pick(values, ENABLED_FACTS)];
  // Listing for the first time has already returned above, so only a first draft ends here.
  if (before === undefined) return undefined;
  return [enabled ? 'LFP_UPDATED_LISTED' : 'LFP_UPDATED_DRAFT'];
};
