import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Duplex } from 'node:stream';
import { wait } from '../src/core/wait';
import type { Ports } from './options';
import {
  allowOrigin,
  type Handler,
  isFromOurPage,
  refuseUpgrade,
  sendJson,
  sendUnavailable,
} from './protocols/http';

/** The server cannot start as asked; the message is written for the person who starts it. */
class StartError extends Error {}

const MAX_CONNECTIONS = 5_000;
/** Requests that are being answered when the server stops may take this long. */
const GRACE = 2_000;

export interface Listening {
  /** Refuses new requests, lets `sayGoodbye` end the long ones and waits for the rest. */
  stop: (sayGoodbye: () => void) => Promise<void>;
}

/**
 * Opens one port for each protocol. `ports` receives the numbers that were picked for 0, and for those that are taken and
 * not `fixed`: the app asks for them.
 */
export const listen = async (
  host: string,
  ports: Ports,
  handlers: Record<keyof Ports, Handler>,
  upgrade: (request: IncomingMessage, socket: Duplex, head: Buffer) => void,
  fixed: ReadonlySet<string> = new Set(Object.keys(ports)),
): Promise<Listening> => {
  let closing = false;
  const active = new Set<ServerResponse>();

  const answer = (handle: Handler) => async (request: IncomingMessage, response: ServerResponse) => {
    active.add(response);
    response.once('close', () => active.delete(response));
    try {
      if (!isFromOurPage(request)) {
        response
          .writeHead(403, { 'Content-Type': 'text/plain' })
          .end('This server answers its own pages only. Ask for it as localhost or by its IP address.');
        return;
      }
      if (closing) {
        response.setHeader('Connection', 'close');
        if (!allowOrigin(request, response)) sendUnavailable(response);
        return;
      }
      // Two slashes at the beginning would stand before the name of a host.
      const path = request.url?.replace(/^\/+/, '/') ?? '/';
      await handle(request, response, new URL(path, 'http://localhost'));
    } catch (error) {
      if (request.destroyed && !request.complete) return;
      console.error(`${request.method} ${request.url?.split('?')[0]}:`, error);
      if (response.headersSent) response.destroy();
      else sendJson(response, 500, { error: { status: 'UNKNOWN', message: 'The server failed' } });
    }
  };

  const servers = (Object.keys(handlers) as (keyof Ports)[]).map(name => {
    const handle = answer(handlers[name]);
    const server = createServer((request, response) => void handle(request, response));
    server.maxConnections = MAX_CONNECTIONS;
    server.keepAliveTimeout = 60_000;
    return { name, server };
  });
  servers
    .find(({ name }) => name === 'realtime')
    ?.server.on('upgrade', (request: IncomingMessage, socket: Duplex, head: Buffer) => {
      if (isFromOurPage(request)) upgrade(request, socket, head);
      else refuseUpgrade(socket, '403 Forbidden');
    });

  try {
    for (const { name, server } of servers.filter(({ name }) => fixed.has(name)))
      ports[name] = await open(server, host, ports[name], name);
    for (const { name, server } of servers.filter(({ name }) => !fixed.has(name)))
      ports[name] = await open(server, host, ports[name], name).catch(() => open(server, host, 0, name));
  } catch (error) {
    for (const { server } of servers) server.close();
    throw error;
  }

  return {
    stop: async sayGoodbye => {
      closing = true;
      const closed = servers.map(({ server }) => new Promise(resolve => server.close(resolve)));
      sayGoodbye();
      const end = Date.now() + GRACE;
      while (active.size && Date.now() < end) await wait(10);
      // Browsers keep connections open that nobody uses.
      for (const { server } of servers) server.closeAllConnections();
      await Promise.all(closed);
    },
  };
};

const open = (server: Server, host: string, port: number, name: string): Promise<number> =>
  new Promise((resolve, reject) => {
    server.once('error', (error: NodeJS.ErrnoException) => {
      const reason =
        error.code === 'EADDRINUSE'
          ? `Port ${port}, needed for ${name}, is in use by another program.`
          : `Port ${port}, needed for ${name}, cannot be opened on ${host} (${error.message}).`;
      reject(new StartError(`${reason} Choose another with --${name} followed by its number.`));
    });
    server.listen(port, host, () => resolve((server.address() as AddressInfo).port));
  });
