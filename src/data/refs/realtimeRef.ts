import { type DatabaseReference, get, onValue, ref as toNode } from 'firebase/database';
import isEqual from 'lodash/isEqual';
import isPlainObject from 'lodash/isPlainObject';
import { getSyncTimestamp } from '../../core/clock';
import { getDatabase } from '../../core/cloud/data';
import { catchInternalError } from '../../core/errors';
import { SECOND } from '../../core/time';
import { wait as sleep } from '../../core/wait';
import { getCollectionName, sanitizePath } from '../db/paths';
import { type Mode, type ReadOptions } from '../db/vocabulary';
import type { LocalDb, OnError, Release } from '../local/types';
import { waitAuthInitialization } from './access';
import { isLocal } from './decide';
import { createListen } from './listen';
import { createNodeMirror } from './nodeMirror';
import { addWrite, askServer, endWrite, findRaised } from './nodesUnderway';
import type { RealtimeOptions, RealtimeRef } from './types';
import { keepUntilSent, type NodeWrite, resendNodes, writeNode } from './unsentNodes';
import { prepareDatabaseData } from './upload';

type OnValue = (value: unknown) => void;

/** Without a connection the client answers a read only when it has one again. */
export const realtimeSettings = { patience: 3 * SECOND };

export const createRealtimeRef = (
  localDb: LocalDb,
  dbMode: Mode,
  givenPath: string,
  options: RealtimeOptions = {},
): RealtimeRef => {
  const path = sanitizePath(givenPath);
  const mirror = createNodeMirror(localDb);
  const context = `realtime reference ${path}`;

  const withKey = (value: unknown) => {
    if (value === null) return undefined;
    return isPlainObject(value) ? { ...(value as object), key: getCollectionName(path) } : value;
  };
  const keep = (value: unknown, at = path) => mirror.store(at, value).catch(catchInternalError(context));
  const open = async () => {
    await waitAuthInitialization();
    const database = getDatabase();
    await resendNodes(localDb, unsentPath => toNode(database, unsentPath));
    return toNode(database, path);
  };

  /** At once, so that nobody finds the answer without the writes. */
  const keepAnswer = (value: unknown, later: ReturnType<typeof findRaised>) =>
    Promise.all([keep(value), ...later.map(({ write, at }) => keep(write.value, at))]);

  const readServer = async () => {
    const node = await open();
    const { value, later } = await askServer(localDb, path, async () => (await get(node)).val());
    await keepAnswer(value, later);
    return withKey(value);
  };

  /** As the reference's own options say: a copy that is fresh, or else there is nothing better, will do. */
  const readByOptions = async () => {
    const copy = await mirror.read(path);
    const { ttl = 0, wait = !ttl } = options;
    const age = copy ? getSyncTimestamp().getTime() - copy.at : Infinity;
    // A copy from the future tells of a clock that was wrong.
    if (copy && age >= 0 && age < ttl * SECOND) return withKey(copy.value);
    const reading = readServer();
    if (!copy) return reading;
    const old = withKey(copy.value);
    const orOld = reading.catch(() => old);
    return wait ? Promise.race([orOld, sleep(realtimeSettings.patience).then(() => old)]) : old;
  };

  const listenServer = (onNext: OnValue, onError?: OnError): Release => {
    let release: Release | undefined;
    let isReleased = false;
    open()
      .then(node => {
        if (isReleased) return;
        const onSnapshot = (snapshot: { val(): unknown }) => {
          const value = snapshot.val();
          void keepAnswer(value, findRaised(localDb, path, value));
          onNext(withKey(value));
        };
        release = onValue(node, onSnapshot, onError);
      })
      .catch(error => onError?.(error));
    return () => {
      isReleased = true;
      release?.();
    };
  };

  const listenCopy = (onNext: OnValue): Release => {
    let last: { value: unknown } | undefined;
    return mirror.listen(path, copy => {
      const value = withKey(copy?.value ?? null);
      if (last && isEqual(last.value, value)) return;
      last = { value };
      onNext(value);
    });
  };

  /** The copy until the server answers, which without a connection it does not. */
  const listenByOptions = (onNext: OnValue, onError?: OnError): Release => {
    let hasAnswer = false;
    const release = listenServer(value => {
      hasAnswer = true;
      onNext(value);
    }, onError);
    mirror
      .read(path)
      .then(copy => {
        if (copy && !hasAnswer) onNext(withKey(copy.value));
      })
      .catch(catchInternalError(context));
    return () => {
      hasAnswer = true;
      release();
    };
  };

  /** This device has it from when this answers, also after a restart. */
  const hold = async (write: NodeWrite) => {
    addWrite(localDb, path, write);
    const [followSending] = await Promise.all([keepUntilSent(localDb, path, write), keep(write.value)]);
    return followSending;
  };
  const send = async (node: DatabaseReference, write: NodeWrite) => {
    try {
      await writeNode(node, write);
      endWrite(localDb, write, false);
    } catch (error) {
      endWrite(localDb, write, true);
      readServer().catch(catchInternalError(context));
      throw error;
    }
  };

  /** A read that names no source takes that of the reference. */
  const isLocalRead = ({ source, force }: ReadOptions) =>
    isLocal(dbMode, { source: source ?? options.source, force });

  return {
    path,
    options,
    toString: () => path,
    isEqual: other => sanitizePath(other?.path) === path,
    child: (name: string, own = options) => createRealtimeRef(localDb, dbMode, `${path}/${name}`, own),
    async get(read = {}) {
      if (isLocalRead(read)) return withKey((await mirror.read(path))?.value ?? null);
      return read.source || read.force ? readServer() : readByOptions();
    },
    async set(value, { onlyFirst } = {}) {
      const write = { value: prepareDatabaseData(value), onlyFirst };
      // Values that the server computes come with the next read, and would be others at the next start.
      const isKnown = !JSON.stringify(write.value).includes('".sv"');
      const sent = send(await open(), write);
      await Promise.all([sent, isKnown && hold(write).then(followSending => followSending(sent))]);
    },
    async raise(value, whenHeld, turn) {
      const readKnown = async () => Number((await mirror.read(path))?.value ?? -Infinity);
      // It would take the place of the higher one, which may still wait to be sent.
      if ((await readKnown()) >= value) {
        await whenHeld?.();
        return;
      }
      const write = { value, onlyUp: true };
      // On a weak network the client may take a minute to open, and it tells this app's own listeners as soon as it sends.
      const followSending = await hold(write);
      const sendInTurn = async () => {
        await turn;
        if (turn && (await readKnown()) > value) endWrite(localDb, write, false);
        else await send(await open(), write);
      };
      const sent = sendInTurn();
      followSending(sent);
      await Promise.all([sent, whenHeld?.()]);
    },
    onSnapshot: createListen((read, onNext, onError) => {
      if (isLocalRead(read)) return listenCopy(onNext);
      return read.source ? listenServer(onNext, onError) : listenByOptions(onNext, onError);
    }),
  };
};
