/*
 * Reads the terms page over HTTP from a running test server, first with the built-in text in two
 * languages and then with the host's own. The order matters: once `terms.txt` is written, later
 * requests show it instead.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openTestServer, type TestServer } from '../testServer';

let server: TestServer;
beforeAll(async () => {
  server = await openTestServer();
});
afterAll(() => server.close());

test('people can read what they agree to, in the words of their host if there are any', async () => {
  const read = async (headers = {}) =>
    (await fetch(`http://127.0.0.1:${server.ports.page}/terms`, { headers })).text();
  expect(await read()).toContain('Who can read it');
  expect(await read({ 'Accept-Language': 'de-AT,de;q=0.9' })).toMatch(
    /Wer es lesen kann[^]*<a href="\/outbox">/,
  );
  // The address comes from the page's own styles and is appended to the host, so it has to start
  // with a slash.
  const font = /url\((.+?)\)/.exec(await read())?.[1];
  expect((await fetch(`http://127.0.0.1:${server.ports.page}${font}`)).headers.get('content-type')).toBe(
    'font/ttf',
  );
  // No restart is needed, since the handler reads the file on each request.
  writeFileSync(
    join(server.dataFolder, 'terms.txt'),
    'Be <b>kind</b>.\n\nMore on https://example.org/rules.',
  );
  const own = await read();
  expect(own).toContain('Be &#60;b&#62;kind&#60;/b&#62;.');
  expect(own).toContain('<a href="https://example.org/rules">');
  expect(own).not.toContain('Who can read it');
});
