import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { htmlPage, linkify, sendPage } from './html';
import type { Handler } from './http';

/** The host's own terms: a plain text in the data folder, shown in place of the ones below. */
const HOST_TERMS = 'terms.txt';

const readHostTerms = (dataFolder: string) =>
  readFile(join(dataFolder, HOST_TERMS), 'utf8').catch((error: NodeJS.ErrnoException) => {
    if (error.code === 'ENOENT') return undefined;
    throw error;
  });

// Each sentence holds for the server and the web app as they come. Whoever changes what they keep or send changes it here.
const TERMS = `<article>
<h2>Who runs this Zund</h2>
<p>It runs on the computer of whoever started it: the host. The host decides who may play here and what may be written, and can shut out an account.</p>
<p>Nobody promises that it always runs, or that nothing is ever lost. Keep a copy of what matters to you.</p>
</article>
<article>
<h2>What doesn't belong here</h2>
<p>Inappropriate content is whatever harasses or threatens people, sexualises minors, gives away what others want to keep private, or is against the law. The host can take it away, together with the campaign and the account that it came from.</p>
</article>
<article>
<h2>What is kept</h2>
<p>The host's computer keeps your e-mail address, your names, your language, when you were last here, and all that you write, roll and upload. Of your password it keeps only a hash, from which the password can't be read.</p>
<p>Your own device keeps copies of your chats, so that they open at once. They go when you log out.</p>
</article>
<article>
<h2>Who can read it</h2>
<p>The host can read everything except your password. Other players see your name and picture, when you are here, and what you write in the campaigns and chats that you share with them.</p>
<p>Zund sends nothing of it to anybody else. Even its mails don't leave the host's computer: they lie in the <a href="/outbox">outbox</a>, which opens only there.</p>
</article>
<article>
<h2>How it goes away</h2>
<p>All that the server keeps lies in one folder on the host's computer. The host can delete it.</p>
</article>`;

const createPage = (body: string) => htmlPage('Terms and privacy', body);

export const createHostTerms = (text: string) =>
  createPage(`<article><p>${linkify(text.trim())}</p></article>`);

/** What people agree to when they sign up. */
export const createTermsHandler =
  (dataFolder: string): Handler =>
  async (_request, response) => {
    const own = await readHostTerms(dataFolder);
    sendPage(response, own === undefined ? createPage(TERMS) : createHostTerms(own));
  };
