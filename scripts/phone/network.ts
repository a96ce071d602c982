import WebSocket from 'ws';

/** Tells the app's code of something that happened outside it. */
export type Emit = (event: string, value: unknown) => void;

interface Request {
  method: string;
  url: string;
  headers: Record<string, string>;
  data: { string?: string };
  responseType: string;
  incrementalUpdates: boolean;
}

/** The native half of requests and sockets, by Node's own. */
export const createNetwork = (emit: Emit) => {
  const requests = new Map<number, AbortController>();
  const sockets = new Map<number, WebSocket>();
  let last = 0;

  const answer = async (id: number, signal: AbortSignal, request: Request) => {
    const { method, url, headers, data, incrementalUpdates } = request;
    const body = method === 'GET' ? undefined : data.string;
    const response = await fetch(url, { method, headers: { ...headers }, body, signal });
    emit('didReceiveNetworkResponse', [id, response.status, Object.fromEntries(response.headers), url]);
    if (!incrementalUpdates) emit('didReceiveNetworkData', [id, await response.text()]);
    else {
      const decoder = new TextDecoder();
      for await (const part of response.body ?? [])
        emit('didReceiveNetworkIncrementalData', [id, decoder.decode(part, { stream: true }), 0, -1]);
    }
    emit('didCompleteNetworkResponse', [id, '', false]);
  };

  return {
    Networking: {
      sendRequest: (request: Request, tellId: (id: number) => void) => {
        const id = ++last;
        const stop = new AbortController();
        requests.set(id, stop);
        tellId(id);
        answer(id, stop.signal, request).catch(error => {
          if (!stop.signal.aborted) emit('didCompleteNetworkResponse', [id, String(error), false]);
        });
      },
      abortRequest: (id: number) => requests.get(id)?.abort(),
    },
    WebSocketModule: {
      connect: (url: string, _protocols: unknown, _options: unknown, id: number) => {
        const socket = new WebSocket(url);
        sockets.set(id, socket);
        socket.on('open', () => emit('websocketOpen', { id, protocol: '' }));
        socket.on('message', (data: Buffer) =>
          emit('websocketMessage', { id, type: 'text', data: data.toString() }),
        );
        socket.on('close', code => emit('websocketClosed', { id, code, reason: '' }));
        socket.on('error', error => emit('websocketFailed', { id, message: String(error) }));
      },
      send: (text: string, id: number) => sockets.get(id)?.send(text),
      close: (_code: number, _reason: string, id: number) => sockets.get(id)?.close(),
    },
  };
};
