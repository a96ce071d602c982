import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { listFiles } from './files';

const COMMON = /<script src="([^"]+\/__common-[^"]+)" defer><\/script>/;

/** Of the local database, which opens while the app's code runs. */
const DATABASE = ['/db/sqlite.worker.mjs', '/db/sqlite3.wasm'];

/** Runs in the page: who was signed in at the last visit needs these files at once. */
const START = `
  try {
    const { auth } = JSON.parse(localStorage.getItem('persistor'));
    if (JSON.parse(auth).userActive)
      for (const link of document.querySelectorAll('link[as]:not([rel])')) link.rel = 'preload';
  } catch {}
`;

/**
 * The bundler gathers what several screens share in one file, and loads it with the page. The sign-in needs none of it: the
 * page names the file, and `src/platform/sharedCode.web.ts` loads it.
 */
export const postponeSharedCode = (folder: string) => {
  const file = join(folder, 'index.html');
  const page = readFileSync(file, 'utf8');
  if (!COMMON.test(page)) throw new Error('The page loads no file of shared code: has the bundler changed?');
  const links = [
    '<link id="shared-code" as="script" href="$1" />',
    ...DATABASE.map(path => `<link as="fetch" crossorigin href="${path}" />`),
  ];
  writeFileSync(file, page.replace(COMMON, `${links.join('')}<script>${START}</script>`));
};

const LICENCE = /\/\*\*?!?\n(?: +\*(?: [^\n]*)?\n)+ +\*\/\n?/g;

/** Packages repeat theirs in each of their modules: a third of a megabyte. Each stands once in a file of its own. */
export const gatherLicences = (folder: string) => {
  const licences = new Set<string>();
  for (const file of listFiles(folder).filter(name => name.endsWith('.js'))) {
    const code = readFileSync(file, 'utf8');
    const rest = code.replace(LICENCE, licence => {
      licences.add(licence.replace(/^ +/gm, ' ').trim());
      return '';
    });
    if (rest !== code) writeFileSync(file, rest);
  }
  writeFileSync(join(folder, 'licences.txt'), `${[...licences].join('\n\n')}\n`);
};
