import type { Caller } from '../rules/guard';
import type { FileStore } from '../store/files';
import { allowOrigin, type Handler, sendJson } from './http';

/** Pictures by download link. The link's token opens the file; a signed-in user may ask for it by the path. */
export const createFileHandler =
  (files: FileStore, identify: (token: string) => Caller | undefined): Handler =>
  (request, response, url) => {
    if (allowOrigin(request, response)) return;
    const fail = (code: number, message: string) => sendJson(response, code, { error: { code, message } });
    const [, bucket, escaped] = /^\/v0\/b\/([^/]+)\/o\/([^/]+)$/.exec(url.pathname) ?? [];
    const path = decode(escaped);
    if (!bucket || !path) return fail(404, 'Not Found.');
    if (request.method !== 'GET') return fail(403, 'Permission denied.');

    const file = files.find(path);
    if (url.searchParams.get('alt') === 'media') {
      if (file && url.searchParams.get('token') !== file.token) return fail(403, 'Permission denied.');
      const bytes = files.read(path);
      if (!file || !bytes) return fail(404, 'Not Found.');
      response.writeHead(200, {
        'Content-Type': file.contentType,
        'Content-Length': bytes.length,
        'X-Content-Type-Options': 'nosniff',
        'Cache-Control': 'private, max-age=3600',
      });
      response.end(bytes);
      return;
    }

    const token = request.headers.authorization?.replace(/^(Firebase|Bearer) /, '');
    const caller = token ? identify(token) : undefined;
    if (!caller || caller.stranger) return fail(403, 'Permission denied.');
    if (!file) return fail(404, 'Not Found.');
    sendJson(response, 200, {
      name: path,
      bucket,
      contentType: file.contentType,
      size: String(file.size),
      updated: new Date(file.savedAt).toISOString(),
      downloadTokens: file.token,
    });
  };

const decode = (escaped: string | undefined): string | undefined => {
  try {
    return escaped && decodeURIComponent(escaped);
  } catch {
    return undefined;
  }
};
