import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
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

/** The page begins with the sign-in: these, and all that they bring, come after it. */
const LATER = ['src/ui/kit/index.ts', 'src/core/cloud/data.ts', 'src/i18n/durations.ts'];

const IMPORTS = /(?:from|import|(?<lazy>import\())\s*'(?<path>\.[^']+)'/g;
const TYPES = /^(?:import|export) type [^;]+;/gm;

const findImports = (file: string, code = readFileSync(file, 'utf8')) =>
  [...code.matchAll(IMPORTS)].map(({ groups }) => ({
    target: join(dirname(file), groups?.path ?? ''),
    isLazy: !!groups?.lazy,
  }));

/** A room of `src` imports from the rooms below it, never from above and never across features. */
const findWrongWays = (files: string[]) =>
  files.flatMap(file => {
    const room = getRoom(file);
    if (getLevel(room) < 0) return [`${file}: give its room a place in scripts/rooms.ts`];
    return findImports(file)
      .filter(({ target, isLazy }) => {
        const other = getRoom(target);
        const isUp = target.startsWith('src/') && other !== room && getLevel(other) >= getLevel(room);
        return isUp && !(isLazy && room === LAZY_ROOM);
      })
      .map(({ target }) => `${file} imports ${target}, which lies above it or beside it`);
  });

/** A build for people leaves out names taken from an object there, and who imports one gets undefined. */
const findHiddenNames = (files: string[]) =>
  files
    .flatMap(file =>
      [...readFileSync(file, 'utf8').matchAll(/^export \* from '(\.[^']+)'/gm)].map(([, path]) =>
        join(dirname(file), path ?? ''),
      ),
    )
    .flatMap(target => ['.ts', '.tsx', '/index.ts'].map(ending => target + ending).filter(existsSync))
    .filter(file => /^export const [{[]/m.test(readFileSync(file, 'utf8')))
    .map(file => `${file}: what an \`export *\` hands on is exported name by name`);

const ENDINGS = ['.web.ts', '.web.tsx', '.ts', '.tsx', '/index.ts', '/index.tsx'];

const findSlowStarts = () => {
  /** Every file that comes with the page, with the one that first asks for it. */
  const askedBy = new Map([['index.ts', '']]);
  for (const [file] of askedBy) {
    for (const { target, isLazy } of findImports(file, readFileSync(file, 'utf8').replace(TYPES, ''))) {
      const found = ENDINGS.map(ending => target + ending).find(existsSync);
      if (found && !isLazy && !askedBy.has(found)) askedBy.set(found, file);
    }
  }
  return LATER.filter(file => askedBy.has(file)).map(
    file => `${askedBy.get(file)} imports ${file}, which would make every first visit longer`,
  );
};

export const checkRooms = () => {
  const files = listFiles('src').filter(file => /\.tsx?$/.test(file) && file.split('/').length > 2);
  return [...findWrongWays(files), ...findHiddenNames(files), ...findSlowStarts()];
};
