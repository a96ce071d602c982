/*
 * Answers storage calls over HTTP from a `FileStore`: upload, list, describe, download and delete.
 * The path is matched against one pattern first, then its captures, the query and the method
 * choose the operation. Each file in a JSON answer goes through `describe`, so uploads, lists and
 * lookups report the same fields.
 */
import { createHash } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { FileStore } from '../store/files';
import { type Handler, parseObject, sendJson } from './http';

/**
 * The first group is set for uploads, the second is the file's name, still escaped.
 * `/storage/v1/b/x/o/a%2Fb` captures `a%2Fb`. The bucket is matched but not captured, so any
 * bucket name leads to the same files.
 */
const CALL = /^\/(upload\/)?(?:storage\/v1\/)?b\/[^/]+\/o(?:\/([^/]+))?$/;

const readBytes = async (request: IncomingMessage) => {
  const chunks: Buffer[] = [];
  for await (const chunk of request as AsyncIterable<Buffer>) chunks.push(chunk);
  return Buffer.concat(chunks);
};

/** The parts of a multipart body: what is said of the file, and the file. */
const readParts = async (request: IncomingMessage) => {
  const mark = /boundary="?([^";]+)/.exec(request.headers['content-type'] ?? '')?.[1] ?? '';
  // In latin1 each byte is one character, so the body can be cut as text and turned back into
  // exactly the same bytes.
  const text = (await readBytes(request)).toString('latin1');
  // Splitting leaves the text before the first mark and the closing dashes at the ends, which are
  // dropped. Of each part, the headers up to the blank line and the final line break are cut off.
  const [about = '', bytes = ''] = text
    .split(`--${mark}`)
    .slice(1, -1)
    .map(part => part.slice(part.indexOf('\r\n\r\n') + 4, -2));
  return { about: parseObject(Buffer.from(about, 'latin1').toString()), bytes: Buffer.from(bytes, 'latin1') };
};

/** What server libraries ask of a project's file storage. They name nobody, so only tests may let them in. */
export const createStoredFilesHandler = (files: FileStore): Handler => {
  const describe = (path: string) => {
    const file = files.find(path);
    // The fallback keeps `update` from throwing for a missing file; that hash is then dropped,
    // because the result is undefined without `file`.
    const md5Hash = createHash('md5')
      .update(files.read(path) ?? '')
      .digest('base64');
    return file && { name: path, contentType: file.contentType, size: String(file.size), md5Hash };
  };

  return async (request, response, url) => {
    const call = CALL.exec(url.pathname);
    const fail = () => sendJson(response, 404, { error: { code: 404, message: 'Not found' } });
    if (!call) return fail();
    const [, upload, escaped] = call;
    const path = decodeURIComponent(escaped ?? url.searchParams.get('name') ?? '');
    if (upload) {
      const { about, bytes } = await readParts(request);
      const { firebaseStorageDownloadTokens: token } = about.metadata as Record<string, string>;
      files.save(path, String(about.contentType), bytes, token);
      return sendJson(response, 200, describe(path));
    }
    if (!path) {
      // A prefix `a/b/` asks for what lies below `a/b`.
      const items = files.below((url.searchParams.get('prefix') ?? '').replace(/\/$/, '')).map(describe);
      return sendJson(response, 200, { items });
    }
    const found = describe(path);
    if (!found) return fail();
    if (request.method === 'DELETE') {
      files.remove(path);
      response.writeHead(204).end();
    } else if (url.searchParams.get('alt') === 'media') {
      response.writeHead(200, { 'Content-Type': found.contentType }).end(files.read(path));
    } else sendJson(response, 200, found);
  };
};
