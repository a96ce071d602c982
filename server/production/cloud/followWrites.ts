import { onDocumentUpdatedWithAuthContext } from 'firebase-functions/v2/firestore';
import isEqual from 'lodash/isEqual';
import omit from 'lodash/omit';
import { type Call, type Cloud, type Data, isMap, type Transaction } from '../../operations/cloud';
import type { FollowUp } from '../../operations/followUps';
import { getAuthor } from '../../rules/index';
import { mendWrite } from '../mendWrite';
import { toData } from './documents';

interface Written {
  path: string;
  before: Data;
  after: Data;
  uid: string;
  /** The same when the cloud tells of one write twice. */
  eventId: string;
}

/** What the write has changed, by whole entries of maps: the cloud does not tell which fields it named. */
const changedFields = (before: Data, after: Data) =>
  Object.keys({ ...before, ...after }).flatMap(name => {
    const [old, now] = [before[name], after[name]];
    if (isEqual(old, now)) return [];
    if (!isMap(old) || !isMap(now)) return [name];
    return Object.keys({ ...old, ...now }).flatMap(key =>
      isEqual(old[key], now[key]) ? [] : [`${name}.${key}`],
    );
  });

/** Thrown to end a run that asks for a document which has not been read. */
class Unread extends Error {
  constructor(readonly path: string) {
    super(path);
  }
}

/**
 * Does after a client's write what our own server adds within its commit. Whoever has written to the document in the
 * meantime is followed by a run of their own, which sees the whole: then this one leaves the document alone.
 */
const followWrite = (
  { transaction }: Cloud,
  followUp: FollowUp,
  { path, before, after, uid, eventId }: Written,
) =>
  transaction(async stored => {
    // What had to be mended has another time than the client's write.
    const isLatest = isEqual(omit(await stored.get(path), '_savedAt'), omit(after, '_savedAt'));
    const known = new Map<string, Data | undefined>();

    const collect = () => {
      const writes: ((to: Transaction) => void)[] = [];
      let ids = 0;
      followUp(
        {
          id: () => `${eventId.replaceAll(/\W|_/g, '')}${ids++}`,
          get: asked => {
            if (!known.has(asked)) throw new Unread(asked);
            return known.get(asked);
          },
          set: (...write) => writes.push(to => to.set(...write)),
          update: (...write) => {
            if (write[0] !== path || isLatest) writes.push(to => to.update(...write));
          },
        },
        {
          path,
          id: path.split('/').at(-1) ?? '',
          uid,
          before,
          data: after,
          fields: changedFields(before, after),
        },
      );
      return writes;
    };

    for (;;) {
      try {
        for (const write of collect()) write(stored);
        return;
      } catch (error) {
        if (!(error instanceof Unread)) throw error;
        known.set(error.path, await stored.get(error.path));
      }
    }
  });

/** Writes of operations and of this very trigger come from the project's own account. */
const OWN = new Set(['service_account', 'system']);

/** `collections` are the names on the path of the documents, as in the tables of the features. */
export const createTrigger = (
  collections: string,
  followUp: FollowUp,
  getCall: () => Pick<Call, 'cloud'>,
) => {
  const document = collections
    .split('/')
    .map((name, i) => `${name}/{id${i}}`)
    .join('/');
  return onDocumentUpdatedWithAuthContext(
    { document, retry: true },
    async ({ id: eventId, authType, data, document: path }) => {
      const [before, after] = [data && toData(data.before), data && toData(data.after)];
      const author = getAuthor(path, after);
      if (OWN.has(authType) || !before || !after || !author) return;
      const { cloud } = getCall();
      const left = await mendWrite(cloud, path, before, after);
      await followWrite(cloud, followUp, { path, before, after: left, uid: author, eventId });
    },
  );
};
