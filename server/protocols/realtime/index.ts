import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { type WebSocket, WebSocketServer } from 'ws';
import { type Database, watchOthers } from '../../store/database';
import { refuseUpgrade } from '../http';
import { Connection, type RealtimeParts } from './connection';
import { createNotice } from './notice';

/** Above the longest frame that the client sends: 16,384 characters of up to 3 bytes. */
const MAX_FRAME_BYTES = 64 * 1024;
const MAX_CONNECTIONS = 2_000;

interface RealtimeProtocol {
  upgrade: (request: IncomingMessage, socket: Duplex, head: Buffer) => void;
  /** Ends those of a user whose tokens no longer count. */
  endSessions: (uid: string) => void;
  /** Ends all connections, with everything that their clients left behind for this moment. */
  stop: () => void;
}

/**
 * Realtime nodes over a websocket. A socket that does not answer within `heartbeat` milliseconds counts as
 * dead: a phone that lost its network says no goodbye, and others shall see that it is gone.
 */
export const createRealtimeProtocol = (
  { database, ...parts }: RealtimeParts & { database: Database },
  heartbeat = 30_000,
): RealtimeProtocol => {
  const server = new WebSocketServer({ noServer: true, maxPayload: MAX_FRAME_BYTES });
  const connections = new Map<WebSocket, Connection>();
  const silent = new Set<WebSocket>();

  parts.store.farewells.runAll();
  parts.store.watch(changed => {
    const notice = createNotice(changed, parts.store.read);
    for (const connection of connections.values()) connection.notify(notice);
  });

  const end = (socket: WebSocket) => {
    const connection = connections.get(socket);
    connections.delete(socket);
    silent.delete(socket);
    try {
      connection?.end();
    } catch (error) {
      // A full disk, for one. What the client left behind is still stored for the next start.
      console.error('What a client left behind has to wait:', error);
    }
  };

  const accept = (socket: WebSocket, host: string) => {
    const connection = new Connection(parts, socket, host);
    connections.set(socket, connection);
    socket.on('message', (frame: Buffer) => {
      try {
        connection.receive(frame.toString());
      } catch {
        socket.terminate();
      }
    });
    socket.on('pong', () => silent.delete(socket));
    socket.on('error', () => socket.terminate());
    socket.on('close', () => end(socket));
  };

  const timer = setInterval(() => {
    for (const socket of connections.keys()) {
      if (silent.has(socket)) {
        socket.terminate();
        continue;
      }
      silent.add(socket);
      socket.ping();
    }
  }, heartbeat);
  timer.unref();
  const stopWatching = watchOthers(database, parts.store.tellAll);

  return {
    upgrade: (request, socket, head) => {
      if (!request.url?.startsWith('/.ws') || connections.size >= MAX_CONNECTIONS) {
        refuseUpgrade(socket, '503 Service Unavailable');
        return;
      }
      server.handleUpgrade(request, socket, head, client => accept(client, request.headers.host ?? ''));
    },
    endSessions: uid => {
      for (const [socket, connection] of connections) if (connection.isOutdated(uid)) socket.terminate();
    },
    stop: () => {
      clearInterval(timer);
      stopWatching();
      for (const socket of [...connections.keys()]) {
        end(socket);
        socket.terminate();
      }
    },
  };
};
