import { fold, foldForSearch } from '../../../src/core/letters';
import { LOOOKING_FOR_PLAYERS } from '../../../src/core/paths';
import type { Listing } from '../../../src/core/records';
import { HOUR } from '../../../src/core/time';
import { USERNAMES } from '../../operations/account/usernames';
import type { Cloud, Found, ListingSearch, Reader } from '../../operations/cloud';
import { checkIsListed } from '../../operations/listings/listing';
import { offeredSlots } from '../../operations/listings/matching';

interface Open {
  found: Found;
  listing: Omit<Listing, 'key'>;
  text: string;
}

const isIn = <T>(list: readonly T[] | undefined, value: T | null | undefined) =>
  !list || list.includes(value as T);
const isSame = (wanted: boolean | undefined, value: boolean | undefined) =>
  wanted === undefined || wanted === !!value;

const matches = (search: ListingSearch, words: string[]) => {
  const { ownerAlignmentGe = -Infinity, ownerAlignmentLc = -Infinity, ownerCreatedAt = Infinity } = search;
  return ({ listing, text }: Open) =>
    isIn(search.types, listing.type) &&
    isIn(search.language, listing.language) &&
    isIn(search.rpg, listing.rpg) &&
    isIn(search.timezoneOffset, listing.timezoneOffset) &&
    isSame(search.newPlayers, listing.newPlayers) &&
    isSame(search.mature, listing.mature) &&
    offeredSlots(listing) >= (search.playerSlots ?? 0) &&
    (listing.ownerAlignmentGe ?? 0) >= ownerAlignmentGe &&
    (listing.ownerAlignmentLc ?? 0) >= ownerAlignmentLc &&
    (listing.ownerCreatedAt?.getTime() ?? 0) <= ownerCreatedAt &&
    words.every(word => text.includes(word));
};

const byTime = ({ listing: one, found: { id } }: Open, { listing: other, found: { id: otherId } }: Open) =>
  Number(other.enabledAt ?? 0) - Number(one.enabledAt ?? 0) || (id < otherId ? 1 : -1);

/** Nothing tells of a listing that is gone for good, as that of a deleted account: it is found no longer than this. */
const READ_ANEW = HOUR;

/**
 * The cloud's indexes are made for one question each, and a search mixes ten conditions. So each running function keeps
 * the open listings in its memory: it reads them all each hour, and with each search only those that were saved since.
 */
export const createListingSearch = (
  { query }: Pick<Reader, 'query'>,
  now = Date.now,
): Cloud['findListings'] => {
  const open = new Map<string, Open>();
  let read: Date | undefined;
  let allReadAt = 0;
  let firstTime: number | undefined;

  const take = (found: Found) => {
    const listing = found.data as Open['listing'];
    const { name = '', description = '', _savedAt: savedAt } = listing;
    // Of two searches at once the later answer may hold older news.
    if (Number(open.get(found.id)?.listing._savedAt ?? 0) > Number(savedAt)) return;
    if (checkIsListed(listing))
      open.set(found.id, { found, listing, text: foldForSearch(`${name}\n${description}`) });
    else open.delete(found.id);
    if (savedAt && (!read || savedAt > read)) read = savedAt;
  };

  const readAll = async () => {
    const known = [...open];
    const listed = await query({ from: LOOOKING_FOR_PLAYERS, where: [['enabled', '==', true]] });
    allReadAt = now();
    const found = new Set(listed.map(({ id }) => id));
    // Another search may have brought news of it in the meantime.
    for (const [id, one] of known) if (!found.has(id) && open.get(id) === one) open.delete(id);
    listed.forEach(take);
  };

  const readNews = async (since: Date) => {
    const changed = await query({ from: LOOOKING_FOR_PLAYERS, where: [['_savedAt', '>=', since]] });
    changed.forEach(take);
  };

  /** A user name is the first document of every user. */
  const getFirstTime = async () => {
    const [first] = await query({ from: USERNAMES, orderBy: [['_createdAt']], limit: 1 });
    return first ? Number(first.data._createdAt) : undefined;
  };

  return async search => {
    const { ownerCreatedAt, text = '', skip, limit } = search;
    await (read && now() - allReadAt <= READ_ANEW ? readNews(read) : readAll());
    if (ownerCreatedAt !== undefined) firstTime ??= await getFirstTime();
    // On a service that is younger nobody could meet it.
    const isOldEnough = ownerCreatedAt !== undefined && firstTime !== undefined && ownerCreatedAt > firstTime;
    const words = fold(text).split(/\s+/).filter(Boolean);
    return [...open.values()]
      .filter(matches({ ...search, ownerCreatedAt: isOldEnough ? ownerCreatedAt : undefined }, words))
      .sort(byTime)
      .slice(skip, skip + limit)
      .map(({ found }) => found);
  };
};
