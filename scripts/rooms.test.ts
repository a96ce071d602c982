import { readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, test } from 'vitest';
import { listFiles } from './files';

/** From the ground up. A room imports from those below it; the rooms of one line know nothing of each other. */
const ROOMS = [
  ['platform'],
  ['core'],
  ['i18n'],
  ['data'],
  ['messaging'],
  ['ui'],
  ['app'],
  ['chat', 'campaigns', 'characters', 'lfp', 'account'],
  ['gallery'],
];
const getRoom = (path: string) => path.split('/')[1] ?? '';
const getLevel = (room: string) => ROOMS.findIndex(line => line.includes(room));

/** The frame opens the screens of the features by `import()`, so that their code comes when it is needed. */
const LAZY_ROOM = 'app';

const IMPORTS = /(?:from|import|(?<lazy>import\())\s*'(?<path>\.[^']+)'/g;

const findImports = (file: string) =>
  [...readFileSync(file, 'utf8').matchAll(IMPORTS)].map(({ groups }) => ({
    target: join(dirname(file), groups?.path ?? ''),
    isLazy: !!groups?.lazy,
  }));

test('a room of src imports from the rooms below it, never from above and never across features', () => {
  const files = listFiles('src').filter(file => /\.tsx?$/.test(file) && file.split('/').length > 2);
  const wrong = files.flatMap(file => {
    const room = getRoom(file);
    if (getLevel(room) < 0) return [`${file}: give its room a place in this table`];
    return findImports(file)
      .filter(({ target, isLazy }) => {
        const other = getRoom(target);
        const isUp = target.startsWith('src/') && other !== room && getLevel(other) >= getLevel(room);
        return isUp && !(isLazy && room === LAZY_ROOM);
      })
      .map(({ target }) => `${file} imports ${target}`);
  });
  expect(files.length).toBeGreaterThan(100);
  expect(wrong).toEqual([]);
});
