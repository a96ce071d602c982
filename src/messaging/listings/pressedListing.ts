import type { FoundListing } from '../../core/callables';
import { PRESSED_LISTING, setSyncData, useSyncData } from '../../core/syncData';

/** Its details show at once what the card knew, and what the server says as soon as it comes. */
export const rememberPressedListing = (listing: FoundListing) => setSyncData(PRESSED_LISTING, listing);

export const usePressedListing = (lfpId?: string) => {
  const [listing] = useSyncData(PRESSED_LISTING);
  return listing && listing.key === lfpId ? listing : undefined;
};
