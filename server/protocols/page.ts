import { createHash } from 'node:crypto';
import { readdirSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { extname, join, relative, sep } from 'node:path';
import type { Handler } from './http';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.map': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
  '.woff2': 'font/woff2',
  '.wasm': 'application/wasm',
  '.pdf': 'application/pdf',
  '.mp3': 'audio/mpeg',
};

/** Files that the build wrote compressed too; the better one first. */
const ENCODINGS = [
  { name: 'br', extension: '.br' },
  { name: 'gzip', extension: '.gz' },
];

/** The bundler names the files in these folders after their content, so a browser never needs to ask for one again. */
export const NAMED_BY_CONTENT = ['/_expo/static/', '/assets/'];
export const FOREVER = 'public, max-age=31536000, immutable';
/** The app begins with them, and would ask only once its code has run. */
const SETTINGS_FIRST = '</settings.json>; rel=preload; as=fetch; crossorigin';
const isNamedByContent = (path: string) => NAMED_BY_CONTENT.some(folder => path.startsWith(folder));

/** Below these a missing file is an error, never a screen of the app. */
export const FILE_FOLDERS = [...NAMED_BY_CONTENT, '/db/'];
const isFilePath = (path: string) => FILE_FOLDERS.some(folder => path.startsWith(folder));

const listPaths = (folder: string) =>
  new Set(
    readdirSync(folder, { recursive: true, withFileTypes: true })
      .filter(entry => entry.isFile())
      .map(entry => `/${relative(folder, join(entry.parentPath, entry.name)).split(sep).join('/')}`),
  );

const decodePath = (path: string) => {
  try {
    return decodeURIComponent(path);
  } catch {
    return path;
  }
};

/** The built web app. Every path that is no file answers the same page, which finds its own screen. */
export const createPageHandler = (folder: string): Handler => {
  // Only these are ever opened: no path from outside reaches the file system.
  const paths = listPaths(folder);
  const tags = new Map<string, string>();

  return async (request, response, url) => {
    if (request.method !== 'GET' && request.method !== 'HEAD') {
      response.writeHead(405, { Allow: 'GET, HEAD' }).end();
      return;
    }
    const asked = decodePath(url.pathname);
    if (!paths.has(asked) && isFilePath(asked)) {
      response
        .writeHead(404, { 'Content-Type': 'text/plain', 'Cache-Control': 'no-store' })
        .end('No such file');
      return;
    }
    const path = paths.has(asked) ? asked : '/index.html';
    const accepted = request.headers['accept-encoding'] ?? '';
    const encoding = ENCODINGS.find(
      ({ name, extension }) => accepted.includes(name) && paths.has(path + extension),
    );
    const file = path + (encoding?.extension ?? '');
    const content = await readFile(join(folder, file));
    const tag =
      tags.get(file) ?? `"${createHash('sha256').update(content).digest('base64url').slice(0, 22)}"`;
    tags.set(file, tag);

    response.setHeader('ETag', tag);
    response.setHeader('Vary', 'Accept-Encoding');
    response.setHeader('Cache-Control', isNamedByContent(path) ? FOREVER : 'no-cache');
    response.setHeader('X-Content-Type-Options', 'nosniff');
    if (path === '/index.html') response.setHeader('Link', SETTINGS_FIRST);
    if (request.headers['if-none-match'] === tag) {
      response.writeHead(304).end();
      return;
    }
    if (encoding) response.setHeader('Content-Encoding', encoding.name);
    response.writeHead(200, {
      'Content-Type': TYPES[extname(path)] ?? 'application/octet-stream',
      'Content-Length': content.length,
    });
    response.end(request.method === 'HEAD' ? undefined : content);
  };
};
