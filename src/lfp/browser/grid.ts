import type { FoundListing } from '../../core/callables';

/** The least width of a card with its margins. */
export const COLUMN_WIDTH = 356;
export const CARD_MARGINS = 20;
/** The search, and on tablets the column of cards below it, get no wider: the cards' pictures would be mere strips. */
export const READING_WIDTH = 560;

export const getColumns = (width: number) => {
  const count = Math.max(1, Math.floor(width / COLUMN_WIDTH));
  return { count, cardWidth: (width - CARD_MARGINS * count) / count };
};

export type Cell = { key: string; listing?: FoundListing };

const toCell = (listing: FoundListing): Cell => ({ key: listing.key, listing });

/** An advertisement stands before the third listing, and before every seventh from there on. */
export const getCells = (listings: readonly FoundListing[], hasAds: boolean): Cell[] =>
  listings.flatMap((listing, place) =>
    hasAds && place % 7 === 2 ? [{ key: `ad-${place}` }, toCell(listing)] : [toCell(listing)],
  );
