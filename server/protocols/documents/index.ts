import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Follow } from '../../operations/localFollowUps';
import type { Guard } from '../../rules/guard';
import { type Database, watchOthers } from '../../store/database';
import type { DocumentStore } from '../../store/documents';
import { Fault, invalid } from '../../store/documents/fault';
import { isObject, sendJson } from '../http';
import { createAccess, type Verify } from './access';
import { callAsAdministrator, reviveEnums } from './administrator';
import { CHANNEL_LIMITS, type ChannelLimits, createChannels } from './channel';
import { serveListen, shareResults } from './listen';
import { readPath } from './readValue';
import { REST } from './rest';
import { createTransactions } from './transactions';
import { formatFailure } from './wire';
import { serveWrites } from './writeStream';

export interface Documents {
  /** False when the request is for somebody else. Headers for other origins are set before. */
  handle(request: IncomingMessage, response: ServerResponse, url: URL, body: string): boolean;
  /**
   * Sends all clients away, so that they come back at once when the server does. First stop taking connections, or
   * they return to the server that is going.
   */
  close(): void;
}

const STREAM = /^\/google\.firestore\.v1\.Firestore\/(Listen|Write)\/channel$/;
const CALL = /^\/v1\/(projects\/[^/]+\/databases\/[^/]+\/documents)(\/.*)?:(\w+)$/;

export const createDocuments = (options: {
  database: Database;
  store: DocumentStore;
  guard: Guard;
  verify: Verify;
  follow?: Follow;
  limits?: Partial<ChannelLimits>;
}): Documents => {
  const { database, store } = options;
  const limits = { ...CHANNEL_LIMITS, ...options.limits };
  const transactions = createTransactions(store);
  const runShared = shareResults(store);
  const listeners = new Set<() => Promise<void>>();
  let closed = false;

  const listen = createChannels(channel => {
    const { refresh } = serveListen(channel, store, runShared, () =>
      createAccess(options, channel.authorization),
    );
    const { onClose } = channel;
    listeners.add(refresh);
    channel.onClose = () => {
      listeners.delete(refresh);
      onClose();
    };
  }, limits);
  const write = createChannels(
    channel => serveWrites(channel, store, () => createAccess(options, channel.authorization)),
    limits,
  );

  const stopWatching = watchOthers(database, () => {
    for (const refresh of listeners) void refresh();
  });

  const call = async (
    authorization: string | undefined,
    [, root = '', below = '', method = '']: string[],
    text: string,
  ) => {
    const body = parseBody(text);
    const access = createAccess(options, authorization);
    const parent = readPath(root + decodeURIComponent(below));
    const details = { store, access, root: decodeURIComponent(root), parent, body };
    if (access.caller?.administrator) return await callAsAdministrator(transactions, method, details);
    const answer = Object.hasOwn(REST, method) ? REST[method] : undefined;
    if (!answer) throw new Fault('UNIMPLEMENTED', `Unknown method: ${method}`);
    return answer(details);
  };

  return {
    handle(request, response, url, body) {
      const stream = STREAM.exec(url.pathname)?.[1];
      const rest = CALL.exec(url.pathname);
      if (!stream && !rest) return false;
      if (closed) {
        response.writeHead(503, { Connection: 'close' }).end();
        return true;
      }
      const fail = (error: unknown) => {
        const { http, status, message } = formatFailure(error);
        if (!response.headersSent) sendJson(response, http, { error: { code: http, status, message } });
      };
      if (rest) {
        // Whoever does not read the answer loses it.
        response.setTimeout(limits.idle, () => response.destroy());
        call(request.headers.authorization, rest, body).then(answer => sendJson(response, 200, answer), fail);
        return true;
      }
      try {
        (stream === 'Listen' ? listen : write).handle(request, response, url, body);
      } catch (error) {
        fail(error);
      }
      return true;
    },
    close() {
      closed = true;
      stopWatching();
      listen.stop();
      write.stop();
    },
  };
};

const parseBody = (text: string): Record<string, unknown> => {
  let body: unknown;
  try {
    body = JSON.parse(text || '{}', reviveEnums);
  } catch {
    throw invalid('The body is no JSON.');
  }
  if (!isObject(body)) throw invalid('The body must be an object.');
  return body;
};
