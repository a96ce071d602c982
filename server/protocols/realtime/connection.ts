import { randomBytes } from 'node:crypto';
import type { WebSocket } from 'ws';
import type { Caller, Guard } from '../../rules/guard';
import type { NodeChange, RealtimeStore } from '../../store/realtime';
import { InvalidNode, type Path, parsePath, type Tree } from '../../store/tree';
import { isObject } from '../http';
import { createFrameReader, toFrames } from './frames';
import { hashTree } from './hash';
import type { Notice } from './notice';

export interface RealtimeParts {
  store: RealtimeStore;
  guard: Guard;
  identify: (token: string) => Caller | undefined;
  now: () => number;
}

/** A client that does not read, or asks for more than this, is cut off; it connects again by itself. */
const MAX_UNREAD_BYTES = 32 * 1024 * 1024;
const MAX_LISTENERS = 10_000;
/** Of one message; what the app writes is far shorter. Whoever has not signed in has only a token to send. */
const MAX_FRAMES = 64;
const MAX_FRAMES_OF_STRANGERS = 2;

interface Listener {
  path: Path;
  /** As the client wrote it. */
  sentPath: string;
  /** Marks the listener of a query. It gets everything, and the client filters. */
  tag?: number;
}

interface Answer {
  s: string;
  d: unknown;
}
const done = (data: unknown = ''): Answer => ({ s: 'ok', d: data });
const denied: Answer = { s: 'permission_denied', d: 'Permission denied' };

/** The names are those of the wire: `p` path, `d` data, `h` hash, `t` tag, `cred` token. */
type Body = Record<string, unknown>;

export class Connection {
  private readonly id = randomBytes(12).toString('hex');
  private readonly listeners = new Map<string, Listener>();
  private readonly readFrame = createFrameReader(() => (this.caller ? MAX_FRAMES : MAX_FRAMES_OF_STRANGERS));
  private caller: Caller | undefined;
  private token = '';

  constructor(
    private readonly parts: RealtimeParts,
    private readonly socket: WebSocket,
    host: string,
  ) {
    this.send({ t: 'c', d: { t: 'h', d: { ts: parts.now(), v: '5', h: host, s: this.id } } });
  }

  receive(frame: string) {
    const message = this.readFrame(frame);
    if (!isObject(message) || !isObject(message.d)) return;
    const { d: data } = message;
    if (message.t === 'c') {
      if (data.t === 'p') this.send({ t: 'c', d: { t: 'o', d: null } });
      return;
    }
    const body = isObject(data.b) ? data.b : {};
    this.send({ t: 'd', d: { r: data.r, b: this.answer(String(data.a), body) } });
  }

  notify(notice: Notice) {
    for (const [key, { path, tag }] of this.listeners) {
      const push = notice.for(path);
      if (!push) continue;
      // The right may have hung on something that has changed since.
      if (this.mayRead(path)) this.push(push.kind, push.path, push.data, tag);
      else this.revoke(key);
    }
  }

  /** Whether the user's token has ended since it was sent. */
  isOutdated(uid: string) {
    if (this.caller?.uid !== uid) return false;
    const caller = this.parts.identify(this.token);
    return !caller || !!caller.stranger;
  }

  /** Called however the connection ended. */
  end() {
    this.listeners.clear();
    this.parts.store.farewells.run(this.id);
  }

  private answer(action: string, body: Body): Answer {
    const run = Object.hasOwn(this.actions, action) ? this.actions[action] : undefined;
    if (!run) return { s: 'error', d: `Unknown action ${action}` };
    try {
      return run(body);
    } catch (error) {
      if (error instanceof InvalidNode) return { s: 'invalid_data', d: error.message };
      console.error('realtime:', error);
      return { s: 'error', d: 'The server failed' };
    }
  }

  private readonly actions: Record<string, (body: Body) => Answer> = {
    s: () => done(),
    auth: body => this.signIn(body),
    gauth: body => this.signIn(body),
    unauth: () => {
      this.become(undefined);
      return done();
    },
    q: body => this.listen(body),
    n: body => {
      this.listeners.delete(listenerKey(body));
      return done();
    },
    g: body => {
      const path = pathOf(body);
      return this.mayRead(path) ? done(this.parts.store.read(path)) : denied;
    },
    p: body => this.write(body, [[pathOf(body), body.d]]),
    m: body => this.write(body, children(body)),
    o: body => this.leaveBehind([[pathOf(body), body.d]]),
    om: body => this.leaveBehind(children(body)),
    oc: body => {
      this.parts.store.farewells.cancel(this.id, pathOf(body));
      return done();
    },
  };

  private signIn({ cred }: Body): Answer {
    const caller = typeof cred === 'string' ? this.parts.identify(cred) : undefined;
    if (!caller) return { s: 'invalid_token', d: 'Invalid or expired token' };
    this.token = String(cred);
    this.become(caller);
    return done({ auth: caller });
  }

  private become(caller: Caller | undefined) {
    this.caller = caller;
    for (const [key, { path }] of this.listeners) if (!this.mayRead(path)) this.revoke(key);
  }

  private revoke(key: string) {
    const listener = this.listeners.get(key);
    this.listeners.delete(key);
    // The client can be told of a lost listener only when it has no query.
    if (listener && listener.tag === undefined)
      this.send({ t: 'd', d: { a: 'c', b: { p: listener.sentPath } } });
  }

  private listen(body: Body): Answer {
    const path = pathOf(body);
    if (!this.mayRead(path)) return denied;
    if (this.listeners.size >= MAX_LISTENERS) return { s: 'too_big', d: 'Too many listeners' };
    const tag = tagOf(body);
    this.listeners.set(listenerKey(body), { path, sentPath: textOf(body.p), tag });
    const value = this.parts.store.read(path);
    if (!body.h || body.h !== hashTree(value)) this.push('d', path, value, tag);
    return done({});
  }

  private write(body: Body, writes: [Path, unknown][]): Answer {
    const { store } = this.parts;
    const changes = this.settle(writes);
    if (!changes) return denied;
    if (typeof body.h === 'string') {
      const path = pathOf(body);
      if (!this.mayRead(path)) return denied;
      if (body.h !== hashTree(store.read(path))) return { s: 'datastale', d: 'The data has changed' };
    }
    store.write(changes);
    return done();
  }

  private leaveBehind(writes: [Path, unknown][]): Answer {
    if (!this.settle(writes)) return denied;
    for (const [path, sent] of writes) this.parts.store.farewells.add(this.id, path, sent);
    return done();
  }

  /** What the writes come to; nothing when the caller may not make all of them. */
  private settle(writes: [Path, unknown][]): NodeChange[] | undefined {
    const changes = writes.map(([path, sent]) => this.parts.store.settle(path, sent));
    const mayWrite = ({ path, value }: NodeChange) =>
      this.parts.guard.writeNode(this.caller, path.join('/'), value);
    return changes.every(mayWrite) ? changes : undefined;
  }

  private mayRead(path: Path) {
    return this.parts.guard.readNode(this.caller, path.join('/'));
  }

  private push(kind: 'd' | 'm', path: Path, data: Tree, tag: number | undefined) {
    this.send({ t: 'd', d: { a: kind, b: { p: path.join('/'), d: data, t: tag } } });
  }

  private send(message: unknown) {
    if (this.socket.bufferedAmount > MAX_UNREAD_BYTES) {
      this.socket.terminate();
      return;
    }
    for (const frame of toFrames(message)) this.socket.send(frame);
  }
}

const pathOf = (body: Body) => parsePath(textOf(body.p));
const tagOf = ({ t: tag }: Body) => (typeof tag === 'number' ? tag : undefined);
const listenerKey = (body: Body) => `${pathOf(body).join('/')}|${tagOf(body) ?? ''}`;
const textOf = (value: unknown) => (typeof value === 'string' ? value : '');

/** The writes of an update: its keys are paths below the node. */
const children = (body: Body): [Path, unknown][] => {
  if (!isObject(body.d)) throw new InvalidNode('An update needs a map');
  const path = pathOf(body);
  return Object.entries(body.d).map(([key, value]) => [[...path, ...parsePath(key)], value]);
};
