import type { IncomingMessage, ServerResponse } from 'node:http';
import { isCall } from '../http';
import { CHANNEL_LIMITS, type Channel, Session, TEXT } from './channel';

/** Characters of a request by somebody who has shown no token: longer ones are not even read. */
export const MOST_OF_STRANGERS = 64 * 1024;
/** Of the one that opens a channel: it brings the token, and all that the client listens to. */
const MOST_AT_FIRST = 1024 * 1024;

/** All channels of one kind; `open` is called with each new one before its first message. */
export const createChannels = (open: (channel: Channel) => void, limits = CHANNEL_LIMITS) => {
  const sessions = new Map<string, Session>();
  const clients = new Map<string, number>();

  const greet = (client: string, response: ServerResponse, form: URLSearchParams) => {
    const count = clients.get(client) ?? 0;
    if (count >= limits.perClient) {
      response.writeHead(429, TEXT).end('Error: Too many connections');
      return;
    }
    clients.set(client, count + 1);
    const session = new Session(limits, () => {
      sessions.delete(session.id);
      const left = (clients.get(client) ?? 1) - 1;
      if (left) clients.set(client, left);
      else clients.delete(client);
    });
    sessions.set(session.id, session);
    session.authorization = /^authorization:(.*)$/im.exec(form.get('headers') ?? '')?.[1]?.trim();
    response.writeHead(200, { ...TEXT, 'X-HTTP-Session-Id': session.id });
    response.end(session.greet());
    open(session);
    session.receive(form);
  };

  return {
    handle(request: IncomingMessage, response: ServerResponse, url: URL, body: string) {
      const query = url.searchParams;
      const id = query.get('SID');
      if (!id) {
        if (!isCall(request)) {
          response.writeHead(405, { ...TEXT, Allow: 'POST' }).end();
          return;
        }
        if (body.length > MOST_AT_FIRST) {
          response.writeHead(413, TEXT).end();
          return;
        }
        greet(request.socket.remoteAddress ?? '', response, new URLSearchParams(body));
        return;
      }
      const session = sessions.get(id);
      if (query.get('TYPE') === 'terminate') {
        session?.end();
        response.writeHead(200, TEXT).end();
        return;
      }
      if (!session) {
        // The client looks for these words, and not at the very start.
        response.writeHead(400, TEXT).end('Error: Unknown SID');
        return;
      }
      if (!session.authorization && body.length > MOST_OF_STRANGERS) {
        session.end();
        response.writeHead(413, TEXT).end();
        return;
      }
      const last = Number(query.get('AID') ?? -1);
      if (request.method === 'GET') {
        session.attach(response, last, query.get('CI') !== '1');
        return;
      }
      session.acknowledge(last);
      session.receive(new URLSearchParams(body));
      response.writeHead(200, TEXT).end(session.status());
    },
    stop() {
      for (const session of sessions.values()) session.stop();
    },
  };
};
