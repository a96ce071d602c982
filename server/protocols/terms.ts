import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { TextKey } from '../../src/i18n/keys';
import { translate } from '../../src/i18n/server';
import { getLanguage, htmlPage, linkify, sendPage } from './html';
import type { Handler } from './http';

/** The host's own terms: a plain text in the data folder, shown in place of the ones below. */
const HOST_TERMS = 'terms.txt';

const readHostTerms = (dataFolder: string) =>
  readFile(join(dataFolder, HOST_TERMS), 'utf8').catch((error: NodeJS.ErrnoException) => {
    if (error.code === 'ENOENT') return undefined;
    throw error;
  });

const createPage = (body: string, language?: string) =>
  htmlPage(translate(language, 'server:terms.title'), body, language);

export const createHostTerms = (text: string, language?: string) =>
  createPage(`<article><p>${linkify(text.trim())}</p></article>`, language);

// Each sentence holds for the server and the web app as they come. Whoever changes what they keep or send changes it in
// the catalogs, whose texts are markup here.
const PARTS = [
  ['server:terms.host.title', 'server:terms.host.text', 'server:terms.host.more'],
  ['server:terms.content.title', 'server:terms.content.text'],
  ['server:terms.kept.title', 'server:terms.kept.text', 'server:terms.kept.more'],
  ['server:terms.readers.title', 'server:terms.readers.text', 'server:terms.readers.more'],
  ['server:terms.end.title', 'server:terms.end.text'],
] as const;

const createOwnTerms = (language: string) => {
  const say = (key: TextKey) => translate(language, key).replace('<a>', '<a href="/outbox">');
  const parts = PARTS.map(
    ([title, ...texts]) =>
      `<article><h2>${say(title)}</h2>${texts.map(text => `<p>${say(text)}</p>`).join('')}</article>`,
  );
  return createPage(parts.join('\n'), language);
};

/** What people agree to when they sign up. */
export const createTermsHandler =
  (dataFolder: string): Handler =>
  async (request, response, url) => {
    const language = getLanguage(request, url);
    const own = await readHostTerms(dataFolder);
    sendPage(response, own === undefined ? createOwnTerms(language) : createHostTerms(own, language));
  };
