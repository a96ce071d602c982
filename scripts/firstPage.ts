import { readFileSync, writeFileSync } from 'node:fs';
import { basename, join, relative, sep } from 'node:path';
import { listFiles } from './files';

const COMMON = /<script src="([^"]+\/__common-[^"]+)" defer><\/script>/;

const MAIN = /<script src="([^"]+\/index-[^"]+)" defer><\/script>/;
/**
 * Most of the main file runs before the first screen is drawn. Told so, browsers prepare its functions while it still arrives,
 * beside the page's own thread; else that stops for each one when it is first called.
 */
const PREPARE_ALL = '//# allFunctionsCalledOnLoad\n';

/** Of the local database, which opens while the app's code runs. */
const DATABASE = ['/db/sqlite.worker.mjs', '/db/sqlite3.wasm'];

/** The texts of a language, as `src/i18n/languages.ts` loads them. */
const TEXTS = /^texts-(.+)-[0-9a-f]{32}\.js$/;

/**
 * Runs in the page: the texts are needed as soon as the code is, and who was signed in at the last visit needs all else too.
 */
const START = `
  const read = name => {
    try {
      return JSON.parse(JSON.parse(localStorage.getItem('persistor'))[name]);
    } catch {
      return {};
    }
  };
  const fetchEarly = link => (link.rel = 'preload');
  const texts = new Map([...document.querySelectorAll('link[hreflang]')].map(link => [link.hreflang, link]));
  const tag = read('template').locale ?? navigator.language;
  fetchEarly(texts.get(tag) ?? texts.get(tag.split('-')[0]) ?? texts.get('en'));
  if (read('auth').userActive) document.querySelectorAll('link[as]:not([rel], [hreflang])').forEach(fetchEarly);
`;

const linkTexts = (folder: string) => {
  const links = listFiles(folder).flatMap(file => {
    const language = TEXTS.exec(basename(file))?.[1];
    const address = `/${relative(folder, file).split(sep).join('/')}`;
    return language ? [`<link as="script" hreflang="${language}" href="${address}" />`] : [];
  });
  if (links.length === 0) throw new Error('No file of texts was built: has the bundler changed?');
  return links;
};

/**
 * The bundler gathers what several screens share in one file, and loads it with the page. The sign-in needs none of it: the
 * page names the file, and `src/platform/sharedCode.web.ts` loads it. What the page does need early, it asks for at once.
 */
export const orderFirstFiles = (folder: string) => {
  const file = join(folder, 'index.html');
  const page = readFileSync(file, 'utf8');
  const main = MAIN.exec(page)?.[1];
  if (!main || !COMMON.test(page))
    throw new Error('The page does not load a main file and one of shared code: has the bundler changed?');
  writeFileSync(join(folder, main), PREPARE_ALL + readFileSync(join(folder, main), 'utf8'));
  const links = [
    '<link id="shared-code" as="script" href="$1" />',
    ...linkTexts(folder),
    ...DATABASE.map(path => `<link as="fetch" crossorigin href="${path}" />`),
  ];
  writeFileSync(file, page.replace(COMMON, `${links.join('')}<script>{${START}}</script>`));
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
