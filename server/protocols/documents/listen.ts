import type { Commit, DocumentStore } from '../../store/documents';
import { STATUS } from '../../store/documents/fault';
import type { Change } from '../../store/documents/write';
import { type Access, DENIED } from './access';
import type { Channel } from './channel';
import { readCount, readObject } from './readValue';
import type { Shared } from './sharedListening';
import { covers, includes, isLimited, readTarget, type Target } from './target';
import { formatDocument, formatFailure, formatTime, formatToken } from './wire';

const MAX_TARGETS = 1000;
/** A client that comes back asks for what has changed since it last heard how far it is. */
const LONGEST_SILENCE = 60_000;

/**
 * Keeps one client up to date with all that it listens to.
 *
 * `told` is the commit up to which the client knows everything. A new commit is passed on as it happens while the
 * client reads along. A slow client misses it: when it has room again, what changed since `told` is read from disk.
 * So nothing piles up here, however much is written.
 */
export const serveListen = (
  channel: Channel,
  store: DocumentStore,
  { runShared, toSnapshotTime, audience }: Shared,
  openAccess: () => Access,
) => {
  const targets = new Map<number, Target>();
  const drop = (id: number) => {
    const target = targets.get(id);
    if (target) audience.remove(target);
    targets.delete(id);
  };
  const requests: unknown[] = [];
  let access: Access | undefined;
  let root = '';
  let told = store.last();
  let lastSnapshot = told;
  let working = false;
  let closed = false;

  /** Waits until the client has read some; a client that left ends all work for it. */
  const makeRoom = async () => {
    if (!channel.hasRoom()) await channel.room();
    if (closed) throw new Error('The client has left');
  };

  const changeTarget = (type: string, id: number, more?: object) =>
    channel.send({ targetChange: { targetChangeType: type, targetIds: [id], ...more } });

  /** The client shows nothing before this closes the snapshot. */
  const closeSnapshot = (time: number) => {
    told = time;
    lastSnapshot = time;
    if (!targets.size) return;
    const readTime = toSnapshotTime(time);
    const resumeToken = formatToken(time);
    channel.send({ targetChange: { targetChangeType: 'NO_CHANGE', targetIds: [], readTime, resumeToken } });
  };

  const refuse = (id: number, status: 'PERMISSION_DENIED' | 'RESOURCE_EXHAUSTED', message: string) => {
    drop(id);
    changeTarget('REMOVE', id, { cause: { code: STATUS[status][0], message } });
  };

  /** Rights may have changed with the documents that they hang on. */
  const mayHear = ({ paths, query }: Target) => {
    if (query) return access?.mayQuery(query) ?? false;
    return [...(paths ?? [])].every(path => access?.mayRead(path, store.get(path)));
  };

  const maySee = ({ path, after }: Change) => access?.mayRead(path, after) ?? false;

  /** What left the results and may not be seen now looks like a removed document. */
  const tell = (change: Change, targetIds: number[], removedTargetIds: number[], time: number) => {
    if (!targetIds.length && !removedTargetIds.length) return;
    const { path, after } = change;
    if (after && (targetIds.length || maySee(change)))
      channel.send({
        documentChange: { document: formatDocument(root, after), targetIds, removedTargetIds },
      });
    else
      channel.send({
        documentDelete: { document: `${root}/${path}`, readTime: formatTime(time), removedTargetIds },
      });
  };

  /** `mayHold` says whether the client may have the document as a result of the target. */
  const tellChange = (change: Change, time: number, mayHold: (target: Target) => boolean) => {
    const now: number[] = [];
    const gone: number[] = [];
    for (const target of targets.values()) {
      if (isLimited(target) || !covers(target, change.path)) continue;
      const has = includes(target, change.after);
      if (!has && !mayHold(target)) continue;
      if (!mayHear(target)) refuse(target.id, 'PERMISSION_DENIED', DENIED);
      else (has ? now : gone).push(target.id);
    }
    tell(change, now, gone, time);
  };

  const tellLimited = (target: Target, time: number) => {
    if (!target.query) return;
    if (!mayHear(target)) {
      refuse(target.id, 'PERMISSION_DENIED', DENIED);
      return;
    }
    const old = target.held ?? new Map<string, number>();
    const results = runShared(target.question, target.query);
    target.held = new Map(results.map(({ path, updated }) => [path, updated]));
    for (const path of old.keys()) {
      if (!target.held.has(path)) tell({ path, after: store.get(path) }, [], [target.id], time);
    }
    for (const after of results) {
      if (old.get(after.path) !== after.updated) tell({ path: after.path, after }, [target.id], [], time);
    }
  };

  const onCommit = (commit: Commit) => {
    if (closed || commit.time <= told) return;
    if (working || !channel.hasRoom() || (targets.size && commit.previous > told)) {
      void work();
      return;
    }
    if (!audience.concerns(commit, channel) && commit.time - lastSnapshot < LONGEST_SILENCE) {
      told = commit.time;
      return;
    }
    for (const change of commit.changes)
      tellChange(change, commit.time, target => includes(target, change.before));
    for (const target of targets.values()) {
      const touches = ({ path, after }: Change) => target.held?.has(path) || includes(target, after);
      if (isLimited(target) && commit.changes.some(touches)) tellLimited(target, commit.time);
    }
    closeSnapshot(commit.time);
  };

  /**
   * Nobody keeps a list of what the client holds. Of documents that may have left its results it is told, unless it
   * may not even know their names: then it finds by the number of the results that it holds too many, and asks again.
   */
  const tellCount = (id: number, count: number) => channel.send({ filter: { targetId: id, count } });

  const catchUp = async () => {
    const time = store.last();
    const uncertain = new Set<Target>();
    for (const id of store.changedSince(told)) {
      const found = store.load(id);
      if (!found) continue;
      const change = { path: found.path, after: found.document };
      const isNamed = maySee(change);
      tellChange(change, time, target => {
        if (!isNamed) uncertain.add(target);
        return isNamed;
      });
      await makeRoom();
    }
    for (const target of targets.values()) {
      if (isLimited(target)) tellLimited(target, time);
      else if (target.query && uncertain.has(target)) tellCount(target.id, store.list(target.query).length);
    }
    closeSnapshot(time);
  };

  const sendNamed = (id: number, paths: Iterable<string>, isKnown: boolean, time: number) => {
    for (const path of paths) {
      const after = store.get(path);
      // To a client that knows the document, silence would mean that nothing has changed.
      if (after) tell({ path, after }, [id], [], time);
      else if (isKnown) tell({ path }, [], [id], time);
    }
  };

  const sendResults = async (target: Target, results: number[], time: number) => {
    if (isLimited(target)) target.held = new Map();
    for (const result of results) {
      const after = store.load(result)?.document;
      // It may have changed while the client made room; `catchUp` then tells the rest.
      if (!after || !includes(target, after)) continue;
      target.held?.set(after.path, after.updated);
      tell({ path: after.path, after }, [target.id], [], time);
      await makeRoom();
    }
  };

  const sendNews = async (target: Target, since: number, time: number) => {
    for (const changed of store.changedSince(since, target.query)) {
      const found = store.load(changed);
      if (!found || !covers(target, found.path)) continue;
      const change = { path: found.path, after: found.document };
      if (includes(target, found.document)) tell(change, [target.id], [], time);
      else if (maySee(change)) tell(change, [], [target.id], time);
      await makeRoom();
    }
  };

  const add = async (sent: unknown) => {
    const { target, since } = readTarget(sent);
    const { id, query, paths } = target;
    if (!mayHear(target)) return refuse(id, 'PERMISSION_DENIED', DENIED);
    if (targets.size >= MAX_TARGETS) return refuse(id, 'RESOURCE_EXHAUSTED', 'Too many listeners.');
    // Another process may commit in between: the targets before this one have yet to hear of it.
    const time = told;
    const results = query ? store.list(query) : [];
    changeTarget('ADD', id);

    if (paths) sendNamed(id, paths, since !== undefined, time);
    else if (since !== undefined && since <= time && !isLimited(target)) {
      await sendNews(target, since, time);
      tellCount(id, results.length);
    } else {
      if (since !== undefined) changeTarget('RESET', id);
      await sendResults(target, results, time);
    }

    drop(id);
    targets.set(id, target);
    audience.add(target, channel);
    changeTarget('CURRENT', id, { readTime: formatTime(time), resumeToken: formatToken(time) });
    closeSnapshot(time);
  };

  const handle = async (message: unknown) => {
    const { database, addTarget, removeTarget } = readObject(message, 'A message');
    if (typeof database === 'string') root = `${database}/documents`;
    access ??= openAccess();
    if (addTarget) await add(addTarget);
    const removed = readCount(removeTarget, 'removeTarget');
    if (removed) {
      drop(removed);
      changeTarget('REMOVE', removed);
    }
  };

  const end = (error: unknown) => {
    if (closed) return;
    const { code, status, message } = formatFailure(error);
    closed = true;
    channel.send({ error: { code, status, message } });
    channel.finish();
  };

  /** One thing after the other, since each may have to wait for room. */
  const work = async () => {
    if (working) return;
    working = true;
    try {
      for (;;) {
        await makeRoom();
        if (!targets.size) told = store.last();
        if (store.last() > told) await catchUp();
        else if (requests.length) await handle(requests.shift());
        else break;
      }
    } catch (error) {
      end(error);
    } finally {
      working = false;
    }
  };

  const unwatch = store.watch(onCommit);
  channel.onMessage = message => {
    if (requests.length < MAX_TARGETS) requests.push(message);
    else channel.finish();
    void work();
  };
  channel.onClose = () => {
    closed = true;
    for (const id of targets.keys()) drop(id);
    unwatch();
  };
  return { refresh: work, end };
};
