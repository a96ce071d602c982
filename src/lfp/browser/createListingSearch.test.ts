import { expect, test, vi } from 'vitest';
import type { FoundListing } from '../../core/callables';
import { createListingSearch } from './createListingSearch';

const page = (first: number, length: number): FoundListing[] =>
  Array.from({ length }, (_, i) => ({ key: `l${first + i}`, name: `page from ${first}` }));

/** Each call waits until the test answers it. */
const open = () => {
  const calls: { skip?: number; text?: string; answer: (found: FoundListing[]) => void; fail: () => void }[] =
    [];
  const onAnswer = vi.fn();
  const onFailure = vi.fn();
  const listings = createListingSearch({
    search: ({ skip, search: text }) =>
      new Promise((answer, reject) => {
        calls.push({ skip, text, answer, fail: () => reject(new Error('lost')) });
      }),
    onAnswer,
    onFailure,
  });
  const keys = () => listings.read().listings.map(({ key }) => key);
  return { calls, listings, keys, onAnswer, onFailure };
};

test('pages follow one another until a short one, and a listing that moved up stays where it is shown', async () => {
  const { calls, listings, keys, onAnswer } = open();
  expect(listings.read().isLoading).toBe(true);
  const first = listings.start({ search: 'a' });
  await listings.loadMore();
  expect(calls).toHaveLength(1);
  calls[0]?.answer(page(0, 25));
  await first;

  const second = listings.loadMore();
  expect(calls[1]).toMatchObject({ skip: 25, text: 'a' });
  calls[1]?.answer(page(22, 25));
  await second;
  expect(keys()).toEqual(page(0, 47).map(({ key }) => key));
  expect(listings.read().listings[23]?.name).toBe('page from 0');

  const third = listings.loadMore();
  expect(calls[2]?.skip).toBe(47);
  calls[2]?.answer([]);
  await third;
  expect(listings.read()).toMatchObject({ isLoading: false, hasEnded: true });
  await listings.loadMore();
  expect(calls).toHaveLength(3);
  expect(listings.read().found).toEqual({ count: 25, hasMore: true });
  expect(onAnswer.mock.calls.map(([, number]) => number as number)).toEqual([0, 1, 1]);
});

test('a late answer or failure of an earlier search changes nothing', async () => {
  const { calls, listings, keys, onFailure } = open();
  const searches = ['a', 'b', 'c'].map(search => listings.start({ search }));
  calls[2]?.answer(page(0, 2));
  await searches[2];
  calls[0]?.answer(page(50, 25));
  calls[1]?.fail();
  await Promise.all(searches);
  expect(keys()).toEqual(['l0', 'l1']);
  expect(listings.read().hasEnded).toBe(true);
  expect(onFailure).not.toHaveBeenCalled();
});

test('a refresh keeps the list until its answer, and a failure empties it until the next search', async () => {
  const { calls, listings, keys, onFailure } = open();
  const first = listings.start({});
  calls[0]?.answer(page(0, 25));
  await first;
  const refresh = listings.start({}, true);
  expect(keys()).toHaveLength(25);
  calls[1]?.fail();
  await refresh;
  expect(listings.read()).toMatchObject({ listings: [], isLoading: false, hasEnded: true });
  expect(onFailure).toHaveBeenCalledOnce();
  await listings.loadMore();
  expect(calls).toHaveLength(2);
});

test('who comes back sees all their pages anew in one step, and keeps them when that fails', async () => {
  const { calls, listings, keys } = open();
  const answer = async (place: number, found: FoundListing[]) => {
    calls[place]?.answer(found);
    await vi.waitFor(() => expect(calls.length > place + 1 || !listings.read().isLoading).toBe(true));
  };
  void listings.start({ search: 'a' });
  await answer(0, page(0, 25));
  void listings.loadMore();
  await answer(1, page(25, 10));

  void listings.renew();
  await answer(2, page(1, 25));
  expect(keys()).toEqual(page(0, 35).map(({ key }) => key));
  expect(calls[3]).toMatchObject({ skip: 25, text: 'a' });
  await answer(3, page(26, 10));
  expect(keys()).toEqual(page(1, 35).map(({ key }) => key));

  const failing = listings.renew();
  calls[4]?.fail();
  await failing;
  expect(keys()).toHaveLength(35);
  expect(listings.read()).toMatchObject({ isLoading: false, hasEnded: true });
});
