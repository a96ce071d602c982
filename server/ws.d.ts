/** The part of `ws` that the server uses; the package brings no types. */
declare module 'ws' {
  import type { EventEmitter } from 'node:events';
  import type { IncomingMessage } from 'node:http';
  import type { Duplex } from 'node:stream';

  export class WebSocket extends EventEmitter {
    /**
     * With `autoPong` set to false the socket leaves pings from the other side unanswered.
     */
    constructor(address: string, options?: { autoPong?: boolean });
    /**
     * Bytes that `send` has queued but not yet given to the network; it grows when the other side
     * reads slowly.
     */
    readonly bufferedAmount: number;
    send(data: string): void;
    ping(): void;
    close(code?: number): void;
    terminate(): void;
  }
  export class WebSocketServer extends EventEmitter {
    constructor(options: { noServer: true; maxPayload: number });
    /**
     * With `noServer` no port is opened here, so the owner of the HTTP server must pass its
     * upgrade requests on.
     */
    handleUpgrade(
      request: IncomingMessage,
      socket: Duplex,
      head: Buffer,
      done: (socket: WebSocket) => void,
    ): void;
  }
  export default WebSocket;
}
