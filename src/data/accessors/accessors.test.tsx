/*
 * Runs the live hooks against offline databases and checks both what they show and how often they
 * draw. Every database gets a generated name, so no test sees the documents of another. The last
 * test does without a database: it drives a cache by hand, to decide itself when a value or an
 * error arrives.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, it } from 'vitest';
import { wait } from '../../core/wait';
import { createDb } from '../db/createDb';
import { generateId } from '../db/generateId';
import { MODE, OP } from '../db/vocabulary';
import { RefCache, type StartListen } from '../local/refCache';
import { useListener, useListenerList } from './useListener';

/**
 * With listener lives of 0 a listen can end soon after its last reader, which the first test needs
 * when it expects an empty cache after a short pause.
 */
const createTestDb = () =>
  createDb({
    name: `accessors ${generateId()}`,
    dbMode: MODE.OFFLINE_ONLY,
    mappings: { notes: [{ name: 'chat', type: 'string', isIndexed: true }] },
    settings: { localListenerLife: 0, remoteListenerLife: 0, realtimeListenerLife: 0, resetWaits: [0, 0, 0] },
  });

/** Long enough for a report that should not come. */
const pause = () => act(() => wait(40));

/** Counts the drawings of a screen that only reads. */
const draw = <Props, Result>(read: (props: Props) => Result, initialProps?: NoInfer<Props>) => {
  let drawings = 0;
  const screen = renderHook(
    (props: Props) => {
      // Counted in the drawing itself, so the first drawing and those caused by `rerender` are
      // included.
      drawings++;
      return read(props);
    },
    { initialProps },
  );
  return { ...screen, countDrawings: () => drawings };
};

/**
 * A missing document stays in the list as undefined, so that the tests can check positions too.
 */
const keysOf = (docs: readonly ({ key: string } | undefined)[] | undefined) => docs?.map(doc => doc?.key);

it('draws a query written inline once for its result, and again only when that changes', async () => {
  const db = createTestDb();
  const notes = db.collection('notes');
  await notes.set('a', { chat: 'x', text: 'one' });
  await notes.set('b', { chat: 'y' });

  // The callback builds a new query object at every drawing. If equal queries were not recognised,
  // each drawing would start over and the counts below would grow.
  const { result, countDrawings, unmount } = draw(() =>
    db.useCollection(notes.where('chat', OP.EQUAL, 'x').orderBy('key')),
  );
  // The slice leaves out the reference, the third entry.
  expect(result.current.slice(0, 2)).toEqual([undefined, { loading: true }]);
  await waitFor(() => expect(keysOf(result.current[0])).toEqual(['a']));
  expect(result.current[1]).toEqual({ loading: false });
  // One drawing for the loading state and one for the result.
  expect(countDrawings()).toBe(2);

  const shown = result.current;
  // This note is in chat y, outside the query, so even the returned tuple must stay the same
  // object.
  await notes.update('b', { text: 'of another chat' });
  await pause();
  expect(result.current).toBe(shown);
  expect(countDrawings()).toBe(2);

  await notes.set('c', { chat: 'x' });
  await waitFor(() => expect(keysOf(result.current[0])).toEqual(['a', 'c']));
  expect(countDrawings()).toBe(3);

  // Nothing of it stays behind.
  expect(db.localDb.collectionsRefCache.strCache.size).toBe(1);
  // The entry goes only some time after the unmount, hence the pause before the size is read.
  unmount();
  await pause();
  expect(db.localDb.collectionsRefCache.strCache.size).toBe(0);
});

it('never shows the document of before, and one that is known at once', async () => {
  const db = createTestDb();
  await db.doc('notes/a').set({ text: 'one' });
  await db.doc('notes/b').set({ text: 'two' });
  const seen: [id?: string, key?: string][] = [];
  const { result, rerender } = draw(
    ({ id }: { id?: string }) => {
      const live = db.useDoc(id && 'notes', id);
      // Noted inside the drawing, because `result.current` shows only the last one and would hide
      // a wrong document that appeared in between.
      seen.push([id, live[0]?.key]);
      return live;
    },
    { id: 'a' },
  );
  const showsText = (text: string) => waitFor(() => expect(result.current[0]?.text).toBe(text));
  await showsText('one');

  // A second reader holds notes/b live, so the switch below finds its text at once, without a
  // loading state. The leading slash makes no difference to the document meant.
  const other = draw(() => db.useDoc('/notes/b'));
  await waitFor(() => expect(other.result.current[0]?.text).toBe('two'));
  rerender({ id: 'b' });
  expect(result.current[0]?.text).toBe('two');
  expect(result.current[2]?.path).toBe('notes/b');
  // Without an id the path is undefined too, so there is no reference and the hook stays loading.
  rerender({});
  expect(result.current).toEqual([undefined, { loading: true }, undefined]);
  rerender({ id: 'b' });
  expect(result.current[0]?.text).toBe('two');
  // No document c exists: it ends as loaded with undefined data, unlike the missing reference
  // above.
  rerender({ id: 'c' });
  await waitFor(() => expect(result.current.slice(0, 2)).toEqual([undefined, { loading: false }]));
  // Keeps the drawings whose document had another key than the id asked for; there must be none.
  expect(seen.filter(([id, key]) => key !== undefined && key !== id)).toEqual([]);
});

it('reads lists of documents by their ids', async () => {
  const db = createTestDb();
  await db.doc('notes/a').set({ text: 'one' });
  await db.doc('notes/b').set({ text: 'two' });
  const { result, rerender, countDrawings } = draw(
    ({ ids }: { ids?: string[] }) => db.useCollectionList('notes', ids),
    { ids: [] },
  );
  // An empty list has nothing to wait for and counts as loaded from the first drawing.
  expect(result.current.slice(0, 2)).toEqual([[], { loading: false }]);

  // The empty id gives no reference, "gone" has no document and "a" comes twice. Each keeps its
  // place, and none of them holds up the loading state.
  rerender({ ids: ['a', '', 'b', 'a', 'gone'] });
  await waitFor(() => expect(result.current[1].loading).toBe(false));
  expect(keysOf(result.current[0])).toEqual(['a', undefined, 'b', 'a', undefined]);

  const [list] = result.current;
  const drawings = countDrawings();
  // A new array with the same content: the list stays the same object, and the one added drawing
  // is that of `rerender` itself.
  rerender({ ids: ['a', '', 'b', 'a', 'gone'] });
  expect(result.current[0]).toBe(list);
  expect(countDrawings()).toBe(drawings + 1);

  // Those that stay in the list stay shown.
  rerender({ ids: ['b', 'a'] });
  // Places 2 and 0 of the earlier list were b and a, so both are shown in the new order without
  // loading again.
  expect(result.current.slice(0, 2)).toEqual([[list?.[2], list?.[0]], { loading: false }]);
});

it('counts, maps and leaves out what is archived', async () => {
  const db = createTestDb();
  const notes = db.collection('notes');
  await notes.set('a', { chat: 'x' });
  await notes.set('b', { chat: 'x' });
  await notes.archive('b');
  const query = notes.where('chat', OP.EQUAL, 'x');
  // False stands for no reference, as a condition written inline would give it. The plain count
  // and map include the archived b, while the variants without `showArchived` leave it out.
  const { result } = draw(() => ({
    isLoaded: db.useIsLoaded(),
    none: db.useCollectionCountLocal(false),
    count: db.useCollectionCountLocal(query)[0],
    unarchived: db.useCollectionCountLocalWithShowArchived(query, false)[0],
    map: db.useCollectionMapLocal('notes')[0],
    list: db.useCollectionLocalWithShowArchived('notes')[0],
  }));
  expect(result.current).toMatchObject({ isLoaded: false, none: [undefined, { loading: true }, undefined] });
  await waitFor(() => expect(result.current).toMatchObject({ isLoaded: true, count: 2, unarchived: 1 }));
  expect([...(result.current.map?.keys() ?? [])]).toEqual(['a', 'b']);
  expect(keysOf(result.current.list)).toEqual(['a']);
  // Adding the archive condition made a new query; the one passed in still has its single
  // condition.
  expect(query.toJSON().where).toHaveLength(1);
});

it('grows a list page by page and keeps the shorter one meanwhile', async () => {
  const db = createTestDb();
  const batch = db.batch();
  // Written out of order, so that the pages below prove the order by key.
  for (const id of ['5', '1', '4', '2', '3']) batch.set(`notes/${id}`, { chat: 'x' });
  await batch.commit();
  const { result, rerender } = draw(({ path }: { path: string }) => db.useCollectionLocalPaginated(path, 2), {
    path: 'notes',
  });
  const shows = (keys: string, meta: object) =>
    waitFor(() => {
      expect(keysOf(result.current[0])?.join('')).toBe(keys);
      expect(result.current[1]).toMatchObject(meta);
    });
  await shows('12', { loading: false, loadingMore: false, haveMore: true });
  // The fourth entry asks for the next page. With five documents and pages of 2 the list grows
  // from 2 to 4 and then to 5, where `haveMore` turns false.
  act(() => result.current[3]());
  await shows('12', { loading: false, loadingMore: true });
  await shows('1234', { loadingMore: false, haveMore: true });
  act(() => result.current[3]());
  await shows('12345', { haveMore: false });
  // Asking beyond the end must neither change the list nor leave `loadingMore` on.
  act(() => result.current[3]());
  await shows('12345', { loadingMore: false });
  // The shorter list is kept only while the same one grows; another path must drop it at once.
  rerender({ path: 'others' });
  expect(result.current.slice(0, 2)).toMatchObject([undefined, { loading: true, loadingMore: false }]);
});

it('tells of errors, of what came while it started, and follows a reference that comes late', () => {
  const listens = new Map<string, Parameters<StartListen<string>>>();
  const cache = new RefCache(
    (...args: Parameters<StartListen<string>>) => {
      // Keeps the callbacks by reference, so that the test can report later: the third argument
      // takes a value, the fourth an error.
      listens.set(args[0], args);
      // Answers while the listen is still starting, before the start function has returned.
      if (args[0] === 'quick') args[2]('at once');
    },
    undefined,
    0,
  );
  const { result, rerender, countDrawings } = draw(
    ({ ref }: { ref?: string }) => useListener<unknown, string | undefined>(ref, cache),
    {},
  );
  rerender({ ref: 'quick' });
  expect(result.current).toEqual(['at once', { loading: false }, 'quick']);

  rerender({ ref: 'slow' });
  const [, , onValue, onError] = listens.get('slow') ?? [];
  const error = new Error('refused');
  act(() => onError?.(error));
  expect(result.current).toEqual([undefined, { loading: false, error }, 'slow']);
  // A later value removes the error, and undefined is a full answer: loaded, with nothing there.
  act(() => onValue?.(undefined));
  expect(result.current).toEqual([undefined, { loading: false }, 'slow']);

  act(() => onValue?.({ a: [1] }));
  const drawings = countDrawings();
  // A new object with equal content must not cause a drawing.
  act(() => onValue?.({ a: [1] }));
  expect(countDrawings()).toBe(drawings);

  // The cache already holds a value for "slow" and none for "other", so the list starts half
  // filled and loading.
  const list = draw(() => useListenerList<unknown, string[]>(REFS, cache));
  expect(list.result.current).toEqual([[{ a: [1] }, undefined], { loading: true }, REFS]);
  // The error ends the loading, since every reference has now answered, and the value of the other
  // stays shown.
  act(() => listens.get('other')?.[3](error));
  expect(list.result.current.slice(0, 2)).toEqual([[{ a: [1] }, undefined], { loading: false, error }]);
});
/**
 * One array for all drawings, where an inline one would be new each time. It may stand below its
 * use because the test body runs after the module has been evaluated.
 */
const REFS = ['slow', 'other'];
