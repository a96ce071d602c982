import type { Listing } from '../../../src/core/records';

// What a search compares; each store asks in a way of its own.

/** What a listing without a number offers. */
const ALL_SLOTS = 9;

export const offeredSlots = ({ playerSlots }: Pick<Listing, 'playerSlots'>) => playerSlots || ALL_SLOTS;
