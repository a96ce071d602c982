import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Follow } from '../../operations/localFollowUps';
import type { Guard } from '../../rules/guard';
import { type Database, watchOthers } from '../../store/database';
import type { DocumentStore } from '../../store/documents';
import { Fault, invalid } from '../../store/documents/fault';
import { isCall, isObject, sendJson } from '../http';
import { type Access, createAccess, DENIED, INVALID_TOKEN, isGood, type Verify } from './access';
import { callAsAdministrator, reviveEnums } from './administrator';
import { CHANNEL_LIMITS, type Channel, type ChannelLimits } from './channel';
import { createChannels, MOST_OF_STRANGERS } from './channels';
import { serveListen } from './listen';
import { readPath } from './readValue';
import { REST } from './rest';
import { createShared } from './sharedListening';
import { createTransactions } from './transactions';
import { formatFailure } from './wire';
import { serveWrites } from './writeStream';

export interface Documents {
  /** False when the request is for somebody else. Headers for other origins are set before. */
  handle(request: IncomingMessage, response: ServerResponse, url: URL, body: string): boolean;
  /** Ends the streams of a user whose tokens no longer count. */
  endSessions(uid: string): void;
  /**
   * Sends all clients away, so that they come back at once when the server does. First stop taking connections, or
   * they return to the server that is going.
   */
  close(): void;
}

interface Stream {
  authorization?: string;
  /** Known with its first message. */
  uid?: string;
  end(error: unknown): void;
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
  const shared = createShared(store);
  // Clients may have heard of snapshots since the newest commit, and pay no heed to an earlier time.
  store.commit([]);
  const listeners = new Set<() => Promise<void>>();
  const streams = new Set<Stream>();
  let closed = false;

  const keep = (channel: Channel, serve: (openAccess: () => Access) => Pick<Stream, 'end'>) => {
    const stream: Stream = {
      authorization: channel.authorization,
      ...serve(() => {
        const access = createAccess(options, channel.authorization);
        stream.uid = access.caller?.uid;
        return access;
      }),
    };
    streams.add(stream);
    const { onClose } = channel;
    channel.onClose = () => {
      streams.delete(stream);
      onClose();
    };
  };

  const listen = createChannels(channel => {
    keep(channel, openAccess => {
      const { refresh, end } = serveListen(channel, store, shared, openAccess);
      const { onClose } = channel;
      listeners.add(refresh);
      channel.onClose = () => {
        listeners.delete(refresh);
        onClose();
      };
      return { end };
    });
  }, limits);
  const write = createChannels(
    channel => keep(channel, openAccess => serveWrites(channel, store, openAccess)),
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
    const access = createAccess(options, authorization);
    if (!access.caller && text.length > MOST_OF_STRANGERS) throw new Fault('PERMISSION_DENIED', DENIED);
    const body = parseBody(text);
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
      const rest = isCall(request) && CALL.exec(url.pathname);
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
        call(request.headers.authorization, rest, body)
          .then(answer => sendJson(response, 200, answer))
          .catch(fail);
        return true;
      }
      try {
        (stream === 'Listen' ? listen : write).handle(request, response, url, body);
      } catch (error) {
        fail(error);
      }
      return true;
    },
    endSessions(uid) {
      for (const stream of streams) {
        if (stream.uid === uid && !isGood(options.verify, stream.authorization))
          stream.end(new Fault('UNAUTHENTICATED', INVALID_TOKEN));
      }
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
