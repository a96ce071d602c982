import isEqual from 'lodash/isEqual';
import pickBy from 'lodash/pickBy';
import type { StoredCampaign } from '../campaigns/changeCampaign';
import { Computed, type Data, type Transaction } from '../cloud';
import { campaignPath } from '../paths';
import { getCampaignCopy } from './copies';
import { openListing } from './listing';

/** What a computed value makes of a list. */
const settle = (list: string[], value: unknown) => {
  if (!(value instanceof Computed)) return value;
  const values = value.value as string[];
  return value.kind === 'union'
    ? [...new Set([...list, ...values])]
    : list.filter(item => !values.includes(item));
};

/**
 * Listings follow their campaign. Gives the transaction to change the campaign with, and what to call at its end, which
 * puts into the same commit what the change means for the listing.
 */
export const followCampaign = async (
  transaction: Transaction,
  campaignId: string,
  campaign: StoredCampaign,
) => {
  const opened = await openListing(transaction, campaignId);
  const after = { ...campaign };
  const update = (path: string, changed: Data) => {
    if (path === campaignPath(campaignId)) {
      const { membersArray } = changed;
      Object.assign(
        after,
        changed,
        membersArray && { membersArray: settle(after.membersArray, membersArray) },
      );
    }
    transaction.update(path, changed);
  };
  const finish = () => {
    const { listing } = opened;
    if (!listing || listing._deleted) return;
    const copy = getCampaignCopy(after);
    if (after._deleted) opened.end({ _deleted: true });
    else {
      const changed = pickBy(copy, (value, name) => !isEqual(value, listing[name as keyof typeof copy]));
      if (Object.keys(changed).length) opened.update(changed);
    }
  };
  return { transaction: { ...transaction, update }, finish };
};
