/*
 * Reads a campaign's listing and hands out the functions that change it. Opening a listing does
 * the reads at once, first the listing and then its unanswered requests; the update and end it
 * returns only write, so a caller can choose between them later in the same transaction.
 */
import { ATJ_STATUS } from '../../../src/core/constants';
import { ASKING_TO_JOIN } from '../../../src/core/paths';
import type { Listing } from '../../../src/core/records';
import { type Data, type Reader, serverTime, type Transaction } from '../cloud';
import { listingPath } from '../paths';
import { changes } from '../records';

/**
 * The key is the record's id, not one of its fields.
 */
type StoredListing = Omit<Listing, 'key'>;

export const getListing = async (reader: Reader, campaignId: string) =>
  (await reader.get(listingPath(campaignId))) as StoredListing | undefined;

/**
 * An absent listing counts as not listed.
 */
export const checkIsListed = (listing: StoredListing | undefined) => !!listing?.enabled && !listing._deleted;

/** A campaign's listing, read so that it can be ended: open it among the transaction's reads. */
export const openListing = async (transaction: Transaction, campaignId: string) => {
  const listing = await getListing(transaction, campaignId);
  const isListed = checkIsListed(listing);
  const waiting = isListed
    ? await transaction.query({
        from: ASKING_TO_JOIN,
        where: [
          ['campaignId', '==', campaignId],
          ['status', '==', ATJ_STATUS.ASKED],
        ],
      })
    : [];
  return {
    listing,
    isListed,
    update: (changed: Data) => transaction.update(listingPath(campaignId), changes(changed)),
    /** Takes the listing off, for whatever reason; who still waits for an answer is told. */
    end: (changed: Data = {}) => {
      // For a listing already off this is false, which spreads to nothing, so its earlier
      // disabledAt stays.
      const end = isListed && { enabled: false, disabledAt: serverTime };
      transaction.update(listingPath(campaignId), changes({ ...changed, ...end }));
      // Not done yet: the applicant still has to acknowledge it.
      for (const { path } of waiting) transaction.update(path, changes({ status: ATJ_STATUS.UNLISTED }));
    },
  };
};

export type OpenedListing = Awaited<ReturnType<typeof openListing>>;
