import * as fs from 'firebase/firestore';
import { expect, test } from 'vitest';
import { follow, openClients } from './testClients';

test('what leaves the results of a listener shows nothing to those who may not read it', async () => {
  const { store, join, close } = await openClients({
    guard: { readDocument: (caller, _path, data) => data?.owner === caller?.uid },
  });
  const write = (id: string, owner: string) =>
    store.commit([
      { kind: 'update', path: `notes/${id}`, fields: { owner: { stringValue: owner } }, transforms: [] },
    ]);
  for (const id of ['a', 'b', 'c']) write(id, 'eve');
  const localCache = fs.memoryLocalCache({ garbageCollector: fs.memoryLruGarbageCollector() });
  const eve = join({ localCache }, 'eve');
  const mine = fs.query(fs.collection(eve, 'notes'), fs.where('owner', '==', 'eve'));
  const { shown, stop } = follow(mine);
  /** What the client was told, also of documents that it does not show. */
  const getKnown = async () => {
    const all = await fs.getDocsFromCache(fs.collection(eve, 'notes'));
    return all.docs.map(found => `${found.id} ${found.data().owner}`);
  };

  await expect.poll(() => shown.at(-1)).toBe('a b c');
  write('a', 'adam');
  await expect.poll(() => shown.at(-1)).toBe('b c');
  expect(await getKnown()).toEqual(['b eve', 'c eve']);

  await fs.disableNetwork(eve);
  write('b', 'adam');
  write('d', 'adam');
  await fs.enableNetwork(eve);
  await expect.poll(() => shown.at(-1)).toBe('c');
  expect(await getKnown()).toEqual(['c eve']);
  stop();
  await close();
});

test('the rules are asked about every access, with all that they need to know', async () => {
  const asked: unknown[] = [];
  const hidden = new Set<string>();
  const strict = await openClients({
    guard: {
      readDocument: (_caller, path) => !hidden.has(path),
      queryDocuments: (caller, query) => {
        asked.push([caller?.uid, query]);
        return query.where.some(([field]) => field === 'owner');
      },
      writeDocument: (caller, write) => {
        asked.push([caller?.uid, write]);
        return !write.fields.some(field => field.startsWith('protected'));
      },
    },
  });
  const eve = strict.join({}, 'eve');
  const mine = fs.doc(eve, 'notes/mine');
  const denied = { code: 'permission-denied' };

  await fs.setDoc(mine, { owner: 'eve', _savedAt: fs.serverTimestamp() });
  const after = { owner: 'eve', _savedAt: expect.any(Date) };
  const write = {
    path: 'notes/mine',
    before: undefined,
    after,
    fields: ['owner', '_savedAt'],
    stamped: ['_savedAt'],
  };
  expect(asked.pop()).toEqual(['eve', write]);
  await expect(fs.updateDoc(mine, { 'protected.banned': false })).rejects.toMatchObject(denied);
  strict.store.commit([
    { kind: 'update', path: 'notes/mine', fields: { protected: { mapValue: {} } }, transforms: [] },
  ]);
  await expect(fs.setDoc(mine, { owner: 'eve' })).rejects.toMatchObject(denied);

  // By hand a client can set the server's time, and something else right after it.
  const root = 'projects/demo-zund/databases/(default)/documents';
  const updateTransforms = [{ setToServerValue: 'REQUEST_TIME' }, { increment: { integerValue: '1' } }];
  const sent = {
    update: { name: `${root}/notes/mine` },
    updateMask: {},
    updateTransforms: updateTransforms.map(one => ({ fieldPath: '_savedAt', ...one })),
  };
  const commitAddress = `http://127.0.0.1:${strict.port}/v1/${root}:commit`;
  await fetch(commitAddress, { method: 'POST', body: JSON.stringify({ writes: [sent] }) });
  expect(asked.pop()).toMatchObject([undefined, { fields: ['_savedAt'], stamped: [] }]);

  await expect(fs.getDocs(fs.collection(eve, 'notes'))).rejects.toMatchObject(denied);
  await expect(fs.getCountFromServer(fs.collection(eve, 'notes'))).rejects.toMatchObject(denied);
  await fs.getDocs(fs.query(fs.collection(eve, 'notes'), fs.where('owner', '==', 'eve')));
  expect(asked.pop()).toEqual(['eve', { from: 'notes', group: false, where: [['owner', '==', 'eve']] }]);

  const lost = new Promise(resolve => fs.onSnapshot(mine, () => undefined, resolve));
  await fs.getDoc(mine);
  hidden.add('notes/mine');
  strict.store.commit([{ kind: 'update', path: 'notes/mine', fields: {}, transforms: [] }]);
  expect(await lost).toMatchObject(denied);
  await strict.close();
});
