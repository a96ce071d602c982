import { expect, it } from 'vitest';
import { createPages } from './pages';

/** Answers each read when the test says so. */
const createSource = () => {
  const reads: { after?: number; answer(keys: string): void; fail(): void }[] = [];
  const pages = createPages<{ key: string; at: number }, number>(
    after =>
      new Promise((resolve, reject) => {
        reads.push({
          after,
          answer: keys =>
            resolve({
              docs: [...keys].map(key => ({ key, at: reads.length })),
              cursor: (after ?? 0) + keys.length,
            }),
          fail: () => reject(new Error('offline')),
        });
      }),
    2,
  );
  const read = () => {
    const { data, loading, loadingMore, haveMore, error } = pages.read();
    const flags = { loading, loadingMore, haveMore, error: !!error };
    const on = Object.entries(flags).flatMap(([name, isOn]) => (isOn ? [name] : []));
    return [data.map(({ key }) => key).join(''), ...on];
  };
  const answerLast = async (keys: string, reading: Promise<unknown>) => {
    reads.at(-1)?.answer(keys);
    await reading;
    return read();
  };
  return { pages, reads, read, answerLast };
};

it('reads page after page and takes newer copies in place', async () => {
  const { pages, reads, read, answerLast } = createSource();
  expect(read()).toEqual(['', 'loading']);
  expect(await answerLast('ab', pages.reset())).toEqual(['ab', 'haveMore']);

  const more = pages.loadMore();
  expect(await pages.loadMore()).toBeUndefined();
  expect(read()).toEqual(['ab', 'loading', 'loadingMore', 'haveMore']);
  expect(reads.at(-1)?.after).toBe(2);
  expect(await answerLast('bc', more)).toEqual(['abc', 'haveMore']);
  expect(pages.read().data[1]?.at).toBe(2);

  expect(await answerLast('', pages.loadMore())).toEqual(['abc']);
  expect(await pages.loadMore()).toBeUndefined();

  const refresh = pages.refresh();
  expect(read()).toEqual(['abc', 'loading']);
  expect(await answerLast('z', refresh)).toEqual(['z']);
});

it('drops pages that come too late', async () => {
  const { pages, reads, read, answerLast } = createSource();
  await answerLast('ab', pages.reset());
  const late = pages.loadMore();
  const next = pages.reset();
  reads[1]?.answer('cd');
  expect(await late).toBeUndefined();
  expect(read()).toEqual(['', 'loading']);
  expect(await answerLast('xy', next)).toEqual(['xy', 'haveMore']);
});

it('can go on after a failed read', async () => {
  const { pages, reads, read, answerLast } = createSource();
  await answerLast('ab', pages.reset());
  const more = pages.loadMore();
  reads.at(-1)?.fail();
  await expect(more).rejects.toThrow('offline');
  expect(read()).toEqual(['ab', 'haveMore', 'error']);
  expect(await answerLast('c', pages.loadMore())).toEqual(['abc']);
});
