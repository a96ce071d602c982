/*
 * Serves a small folder over real HTTP and checks the status, text and cache headers that come
 * back. All tests share one folder and one server, set up in order: files, handler, listening
 * port. Paths leave the client untidied, so odd encodings reach the server as written.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { createServer, request } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { createPageHandler } from './page';

const folder = mkdtempSync(join(tmpdir(), 'zund-page-'));
/**
 * secret.txt lies beside web, outside the served folder. The .br file holds different text from
 * its twin, which shows which of the two was sent.
 */
const files = {
  'secret.txt': 'secret',
  'web/index.html': 'the app',
  'web/db/sqlite3.wasm': 'database',
  'web/_expo/static/js/app-1a2b.js': 'code',
  'web/_expo/static/js/app-1a2b.js.br': 'compressed',
};
for (const [name, content] of Object.entries(files)) {
  mkdirSync(join(folder, name, '..'), { recursive: true });
  writeFileSync(join(folder, name), content);
}

/**
 * The files must exist by now, since the handler lists the folder once, here.
 */
const handle = createPageHandler(join(folder, 'web'));
const server = createServer((asked, response) => {
  void handle(asked, response, new URL(asked.url ?? '/', 'http://localhost'));
});
await new Promise<void>(resolve => {
  server.listen(0, '127.0.0.1', resolve);
});
afterAll(() => {
  server.close();
  rmSync(folder, { recursive: true });
});

/** Without the tidying of paths and encodings that `fetch` does. */
const ask = (path: string, headers: Record<string, string> = {}) =>
  new Promise<{ status?: number; text: string; cache?: string; tag?: string }>((resolve, reject) => {
    const { port } = server.address() as AddressInfo;
    request({ port, path, headers }, answer => {
      let text = '';
      answer.on('data', chunk => {
        text += String(chunk);
      });
      const { 'cache-control': cache, etag: tag } = answer.headers;
      answer.on('end', () => resolve({ status: answer.statusCode, text, cache, tag }));
    })
      .on('error', reject)
      .end();
  });

// /100% cannot be decoded, so it is looked up as it stands and gets the page.
// /db/..%2f..%2fsecret.txt decodes to /db/../../secret.txt, which is no listed file but begins
// with /db/, hence 404 and not the page.
test.each([
  ['/', 200, 'the app'],
  ['/campaigns/a.b%20c/members?tab=2', 200, 'the app'],
  ['/100%', 200, 'the app'],
  ['/db/sqlite3.wasm', 200, 'database'],
  ['/_expo/static/js/app-older.js', 404, 'No such file'],
  ['/../secret.txt', 200, 'the app'],
  ['/%2e%2e%2fsecret.txt', 200, 'the app'],
  ['/db/..%2f..%2fsecret.txt', 404, 'No such file'],
])('%s answers %i "%s"', async (path, status, text) => {
  expect(await ask(path)).toMatchObject({ status, text });
});

test('code is sent compressed and kept for good, the page is asked for again each time', async () => {
  const code = await ask('/_expo/static/js/app-1a2b.js', { 'accept-encoding': 'gzip, br' });
  expect(code).toMatchObject({ text: 'compressed', cache: expect.stringContaining('immutable') });
  const page = await ask('/');
  expect(page.cache).toBe('no-cache');
  expect(await ask('/', { 'if-none-match': page.tag ?? '' })).toMatchObject({ status: 304, text: '' });
});
