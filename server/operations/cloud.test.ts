/*
 * Runs the same tests against each implementation of Cloud, so that operations can rely on one
 * behavior. They cover documents, computed values, queries, transactions, realtime nodes,
 * accounts, files and settings. Each implementation opens one world for all its tests, so data
 * from one test is still there in the next, and the tests keep to paths of their own.
 */
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { type Cloud, erase, increment, serverTime, union, without } from './cloud';
import { openTestPeople } from './testPeople';

/** What operations rely on, whatever lies beneath. Each implementation of the interface has a line here. */
const IMPLEMENTATIONS = {
  'the local store': () => openTestPeople({}, 'store'),
  'a project': () => openTestPeople({}, 'project'),
};

describe.each(Object.entries(IMPLEMENTATIONS))('%s', (_, open) => {
  // Filled in beforeAll, because this body already runs while the tests are being collected.
  let world: ReturnType<typeof open>;
  let cloud: Cloud;
  beforeAll(() => {
    world = open();
    cloud = world.cloud;
  });
  afterAll(() => world.close());

  const write = (run: Parameters<typeof cloud.transaction<void>>[0]) => cloud.transaction(run);

  test('plain values come back as they were written', async () => {
    const data = {
      text: 'é "quoted"',
      whole: 5,
      half: 1.5,
      yes: true,
      nothing: null,
      at: new Date('2027-01-02T03:04:05.678Z'),
      list: [1, 'a', { b: null }],
      map: { inner: { deep: [] }, empty: {} },
    };
    await write(async t => t.set('things/values', data));
    expect(await cloud.get('things/values')).toEqual(data);
    expect(await cloud.get('things/missing')).toBeUndefined();
    // An undefined value is refused, not dropped, so operations have to leave such fields out
    // themselves.
    await expect(write(async t => t.set('things/values', { absent: undefined }))).rejects.toThrow();
    // A path with one part names a collection, which can't hold values itself.
    await expect(write(async t => t.set('things', {}))).rejects.toThrow();
  });

  test('a merge, an update and computed values touch only what they name', async () => {
    const path = 'things/computed';
    await write(async t =>
      t.set(path, { count: 1, list: ['a', 'b'], map: { x: 1, y: 2 }, gone: 1, at: serverTime }),
    );
    await write(async t => {
      // The merge goes into the map: y is still there afterwards, until the update below erases it
      // by its dotted path.
      t.set(path, { map: { x: 3, z: 4 }, gone: erase }, true);
      // count becomes 1 + 2 = 3. The union adds only c, as b is there already, and gives a, b, c;
      // the next update takes a away. Later steps thus see what earlier ones in the transaction
      // did.
      t.update(path, { count: increment(2), 'map.y': erase, list: union('b', 'c') });
      t.update(path, { list: without('a') });
    });
    expect(await cloud.get(path)).toEqual({
      count: 3,
      list: ['b', 'c'],
      map: { x: 3, z: 4 },
      at: expect.any(Date),
    });
    // An update needs a document that exists; only set makes one.
    await expect(write(async t => t.update('things/missing', { a: 1 }))).rejects.toThrow();
    await write(async t => t.remove(path));
    expect(await cloud.get(path)).toBeUndefined();
  });

  test('queries filter, order, cut and go on after a value', async () => {
    await write(async t => {
      // Even numbers land on shelf s0 and odd ones on s1. The tags go round in threes, so t1
      // belongs to books 1 and 4.
      for (let i = 0; i < 6; i++)
        t.set(`shelves/s${i % 2}/books/b${i}`, { i, tags: [`t${i % 3}`], even: i % 2 === 0 });
    });
    const ids = async (query: Parameters<Cloud['query']>[0]) =>
      (await cloud.query(query)).map(({ id }) => id);
    // A group query goes through every collection called books, whatever shelf it is under.
    const group = { from: 'books', group: true };
    expect(await ids({ from: 'shelves/s0/books' })).toEqual(['b0', 'b2', 'b4']);
    expect(
      await ids({ ...group, where: [['tags', 'array-contains', 't1']], orderBy: [['i', 'desc']] }),
    ).toEqual(['b4', 'b1']);
    // The filter leaves 1 to 5, after: [2] goes on behind 2 without repeating it, and the limit
    // cuts the rest to 3 and 4.
    expect(await ids({ ...group, where: [['i', '>=', 1]], orderBy: [['i']], after: [2], limit: 2 })).toEqual([
      'b3',
      'b4',
    ]);
    expect(
      await ids({
        ...group,
        where: [
          ['even', '==', true],
          ['i', 'in', [0, 1, 2]],
        ],
        orderBy: [['i']],
      }),
    ).toEqual(['b0', 'b2']);
    // Without an order, documents come by their path, so shelf s0 is first.
    expect((await cloud.query({ ...group, limit: 1 }))[0]).toMatchObject({
      path: 'shelves/s0/books/b0',
      data: { i: 0 },
    });
  });

  test('rivals take turns, a failure writes nothing, and reads come first', async () => {
    const raise = () =>
      cloud.transaction(async t => {
        const count = Number((await t.get('things/raised'))?.count ?? 0);
        // Each run names its document by how many there are. Two that saw the same state would
        // write the same name, and fewer than five would be left.
        const others = await t.query({ from: 'raises' });
        t.set('things/raised', { count: count + 1 });
        t.set(`raises/r${others.length}`, {});
        return count + 1;
      });
    const results = await Promise.all(Array.from({ length: 5 }, raise));
    // Compared as sets, since it is open which call gets which number. A lost update would show as
    // a number given twice.
    expect(new Set(results)).toEqual(new Set([1, 2, 3, 4, 5]));
    expect(await cloud.query({ from: 'raises' })).toHaveLength(5);

    await expect(
      write(async t => {
        t.set('things/raised', { count: 0 });
        throw new Error('changed my mind');
      }),
    ).rejects.toThrow('changed my mind');
    await expect(
      write(async t => {
        // The read after a write is what fails here, and the write before it must be lost too.
        t.set('things/raised', { count: 0 });
        await t.get('things/raised');
      }),
    ).rejects.toThrow();
    // Neither of the two attempts to set 0 has left a trace.
    expect(await cloud.get('things/raised')).toEqual({ count: 5 });
  });

  test('realtime nodes change together, and empty branches are gone', async () => {
    // Each key is a path of its own, so one update can set a whole room and a single field of
    // another.
    await cloud.realtime.update({ 'rooms/r1': { name: 'Attic', seats: 2 }, 'rooms/r2/name': 'Cellar' });
    await cloud.realtime.update({
      'rooms/r1/seats': increment(3),
      'rooms/r2/name': null,
      'rooms/r1/at': serverTime,
    });
    // seats is 2 + 3 = 5. The server's time is a number here, while documents give a Date.
    expect(await cloud.realtime.get('rooms')).toEqual({
      r1: { name: 'Attic', seats: 5, at: expect.any(Number) },
    });
    // The name was all that r2 held, so the room goes with it. A missing node reads as null, a
    // missing document as undefined.
    expect(await cloud.realtime.get('rooms/r2')).toBeNull();
  });

  test('accounts, files and settings', async () => {
    // The second argument leaves the address unverified, which the account shows below.
    world.signUp('vera', false);
    await cloud.accounts.update('vera', { displayName: 'Vera', phoneNumber: '+491700000001' });
    expect(await cloud.accounts.get('vera')).toMatchObject({
      uid: 'vera',
      email: 'vera@example.org',
      emailVerified: false,
      phoneNumber: '+491700000001',
    });
    expect(await cloud.accounts.verificationLink('vera@example.org')).toMatch(/^http/);
    await cloud.accounts.remove('vera');
    expect(await cloud.accounts.get('vera')).toBeUndefined();

    const token = await cloud.files.save('things/a b.txt', 'text/plain', Buffer.from('x'));
    // The slash and the space in the path are encoded, so that the whole path is one part of the
    // link.
    expect(cloud.files.link('things/a b.txt', token)).toContain(
      `things%2Fa%20b.txt?alt=media&token=${token}`,
    );
    const copied = await cloud.files.copy('things/a b.txt', 'things/b/c.txt');
    // A copy has its own token, so the link of the original doesn't open it.
    expect(copied).not.toBe(token);
    await cloud.files.remove('things/a b.txt');
    // Copying a file that is gone gives undefined and doesn't throw.
    expect(await cloud.files.copy('things/a b.txt', 'things/c.txt')).toBeUndefined();
    expect(await cloud.files.copy('things/b/c.txt', 'things2/c.txt')).toBeDefined();
    // things2 begins with the same letters but is another folder, so its file has to survive.
    await cloud.files.removeAll('things');
    expect(await cloud.files.copy('things/b/c.txt', 'things/c.txt')).toBeUndefined();
    expect(await cloud.files.copy('things2/c.txt', 'things/c.txt')).toBeDefined();
    // A setting that nobody has made reads as 0 and doesn't throw.
    expect((await cloud.setting('UNKNOWN')).asNumber()).toBe(0);
  });
});
