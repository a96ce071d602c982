import { Agent, request as ask, createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import { type AddressInfo, connect, type Socket } from 'node:net';

export interface Cable {
  /** Where the browser finds it, as its proxy. */
  address: string;
  cut(): void;
  /** What is open falls silent without an end, as after a sleep; new connections work. */
  silence(): void;
  mend(): void;
  close(): Promise<void>;
}

/**
 * The network cable of one user: all that their browser sends goes through it. A browser's own "offline" leaves
 * answers that are still being streamed running, and the cloud client's live queries are just such answers.
 */
export const createCable = async (): Promise<Cable> => {
  const sockets = new Set<Socket>();
  /** From the browser, with an answer under way. */
  const busy = new Set<Socket>();
  // Of its own: from Node's common one, a connection goes on to another user's cable when it is free.
  // Long before the server ends a resting connection: a request that meets this end would be lost.
  const agent = new Agent({ keepAlive: true, timeout: 20_000 });
  let isCut = false;

  const keep = (socket: Socket) => {
    sockets.add(socket);
    socket.on('close', () => {
      sockets.delete(socket);
      busy.delete(socket);
    });
    socket.on('error', () => socket.destroy());
  };

  const forward = (request: IncomingMessage, response: ServerResponse) => {
    const { method, headers } = request;
    const onwards = ask(request.url ?? '', { agent, method, headers }, answer => {
      response.writeHead(answer.statusCode ?? 502, answer.headers);
      answer.on('error', () => response.destroy());
      answer.pipe(response);
    });
    onwards.on('socket', socket => {
      if (!sockets.has(socket)) keep(socket);
    });
    onwards.on('error', () => response.destroy());
    response.on('close', () => onwards.destroy());
    busy.add(request.socket);
    response.on('close', () => busy.delete(request.socket));
    request.pipe(onwards);
  };

  const server = createServer(forward);
  server.on('connection', (socket: Socket) => {
    if (isCut) socket.destroy();
    else keep(socket);
  });
  // Web sockets ask for a plain tunnel.
  server.on('connect', (request: IncomingMessage, socket: Socket, head: Buffer) => {
    const target = new URL(`http://${request.url}`);
    const onwards = connect(Number(target.port || 80), target.hostname, () => {
      socket.write('HTTP/1.1 200 Connection Established\r\n\r\n');
      onwards.write(head);
      onwards.pipe(socket).pipe(onwards);
    });
    busy.add(socket);
    keep(onwards);
    onwards.on('close', () => socket.destroy());
    socket.on('close', () => onwards.destroy());
  });

  await new Promise<void>(resolve => {
    server.listen(0, '127.0.0.1', resolve);
  });
  const dropAll = () => {
    for (const socket of sockets) socket.destroy();
  };
  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    silence: () => {
      for (const socket of busy) socket.cork();
    },
    cut: () => {
      isCut = true;
      dropAll();
    },
    mend: () => {
      isCut = false;
    },
    close: () =>
      new Promise(resolve => {
        server.close(() => resolve());
        dropAll();
      }),
  };
};
