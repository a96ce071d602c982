/**
 * Only one tab of a browser can have the database files open. The tab that holds a Web Lock owns them and answers the
 * others over a channel; when it closes, the browser gives the lock to the next one, and calls without an answer are
 * asked again. So a write may run twice.
 */
import type { Answer, Request } from './request';

type Message =
  | { kind: 'ask'; from: string; id: number; request: Request }
  | { kind: 'answer'; to: string; id: number; answer: Answer }
  | { kind: 'owner' }
  | { kind: 'notice'; name: string; notice: object };

type OnNotice = (notice?: object) => void;

export interface Tabs {
  ask(request: Request): Promise<Answer>;
  tell(name: string, notice: object): void;
  listen(name: string, onNotice: OnNotice): () => void;
}

const LOCK = 'zund-db';

/** `openFiles` starts the worker; it is called in the owner only, once. */
export const createTabs = (openFiles: () => (request: Request) => Promise<Answer>): Tabs => {
  const me = crypto.randomUUID();
  const channel = new BroadcastChannel(LOCK);
  const waiting = new Map<number, { request: Request; settle: (answer: Answer) => void }>();
  const listeners = new Set<{ name: string; onNotice: OnNotice }>();
  let lastId = 0;
  let run: ((request: Request) => Promise<Answer>) | undefined;

  const post = (message: Message) => channel.postMessage(message);

  const send = async (id: number) => {
    const call = waiting.get(id);
    if (!call) return;
    if (!run) return post({ kind: 'ask', from: me, id, request: call.request });
    waiting.delete(id);
    call.settle(await run(call.request));
  };
  const sendAll = () => {
    for (const id of waiting.keys()) void send(id);
  };

  const receive = async (message: Message) => {
    switch (message.kind) {
      case 'ask':
        if (run)
          post({ kind: 'answer', to: message.from, id: message.id, answer: await run(message.request) });
        break;
      case 'answer':
        if (message.to !== me) break;
        waiting.get(message.id)?.settle(message.answer);
        waiting.delete(message.id);
        break;
      case 'owner':
        sendAll();
        // The last owner may have written something and closed before it told.
        for (const { onNotice } of listeners) onNotice();
        break;
      case 'notice':
        for (const { name, onNotice } of listeners) if (name === message.name) onNotice(message.notice);
    }
  };
  channel.onmessage = ({ data }: MessageEvent<Message>) => void receive(data);

  const own = () => {
    run = openFiles();
    post({ kind: 'owner' });
    sendAll();
    return new Promise<never>(() => {}); // as long as the tab lives
  };
  void navigator.locks.request(LOCK, own);

  return {
    ask: request =>
      new Promise(settle => {
        const id = ++lastId;
        waiting.set(id, { request, settle });
        void send(id);
      }),
    tell: (name, notice) => post({ kind: 'notice', name, notice }),
    listen(name, onNotice) {
      const listener = { name, onNotice };
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
};
