import uniqBy from 'lodash/uniqBy';
import type { callableLfpSearch, FoundListing } from '../../core/callables';
import { LOAD_LFP_MAX } from '../../core/constants';
import { createListeners } from '../../core/listeners';

type Question = Omit<Parameters<typeof callableLfpSearch>[0], 'skip' | 'limit'>;

interface SearchState {
  listings: readonly FoundListing[];
  isLoading: boolean;
  /** There is nothing more to load. */
  hasEnded: boolean;
  /** The answer to the question itself: pages that follow, and what is renewed, are no news. */
  found?: { count: number; hasMore: boolean };
  error?: unknown;
}

interface Calls {
  search: typeof callableLfpSearch;
  onAnswer?: (question: Question, page: number) => void;
  onFailure?: (error: unknown) => void;
}

/** The results of one search at a time, page by page. */
export const createListingSearch = ({ search, onAnswer, onFailure }: Calls) => {
  // The screen is drawn once before it asks, and must not say meanwhile that nothing was found.
  let state: SearchState = { listings: [], isLoading: true, hasEnded: false };
  let question: Question = {};
  /** Answers to an earlier question come too late. */
  let round = 0;
  const { subscribe, tell } = createListeners();

  const change = (next: Partial<SearchState>) => {
    state = { ...state, ...next };
    tell();
  };

  const load = async (skip: number, isQuiet = false) => {
    const ownRound = round;
    const asked = question;
    change({ isLoading: true, error: undefined });
    try {
      const found = await search({ ...asked, skip, limit: LOAD_LFP_MAX });
      if (ownRound !== round) return;
      onAnswer?.(asked, Math.floor(skip / LOAD_LFP_MAX));
      const hasEnded = found.length < LOAD_LFP_MAX;
      change({
        // Listings may move up a place between two pages; the card that is shown stays where it is.
        listings: uniqBy(skip ? [...state.listings, ...found] : found, 'key'),
        isLoading: false,
        hasEnded,
        ...(!skip && { found: { count: found.length, hasMore: !hasEnded } }),
      });
    } catch (error) {
      if (ownRound !== round) return;
      change({ listings: [], isLoading: false, hasEnded: true, error });
      if (!isQuiet) onFailure?.(error);
    }
  };

  return {
    read: () => state,
    subscribe,
    /** Asks anew. The old results go at once, unless they are to stay until the answer is there. */
    start: (next: Question, keepsListings = false) => {
      round++;
      question = next;
      change({ found: undefined, ...(!keepsListings && { listings: [] }) });
      return load(0);
    },
    loadMore: async () => {
      if (!state.isLoading && !state.hasEnded) await load(state.listings.length);
    },
    /** Asks again for all that is held, and changes it in one step: who reads on keeps their place. */
    renew: async () => {
      if (state.isLoading) return;
      const held = state.listings.length;
      if (!held) {
        await load(0, true);
        return;
      }
      const ownRound = round;
      let listings: FoundListing[] = [];
      let hasEnded = false;
      change({ isLoading: true });
      try {
        while (!hasEnded && listings.length < held) {
          const found = await search({ ...question, skip: listings.length, limit: LOAD_LFP_MAX });
          if (ownRound !== round) return;
          listings = uniqBy([...listings, ...found], 'key');
          hasEnded = found.length < LOAD_LFP_MAX;
        }
        change({ listings, hasEnded, isLoading: false });
      } catch {
        // Nobody asked for it: what is shown stays.
        if (ownRound === round) change({ isLoading: false });
      }
    },
    /** The same question once more, by itself: who knows of the failure is not told again. */
    tryAgain: () => void load(0, true),
    stop: () => {
      round++;
    },
  };
};
