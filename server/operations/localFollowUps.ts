import { generateFirestoreId } from '../../src/core/ids';
import type { DocumentStore } from '../store/documents';
import { toPlain } from '../store/documents/plain';
import { lastName } from '../store/documents/query';
import type { Change, Write } from '../store/documents/write';
import type { Data } from './cloud';
import type { FollowUp } from './followUps';
import { writeSet, writeUpdate } from './localWrites';
import { collectionsOf } from './paths';

interface WrittenDocument extends Change {
  /** Dotted paths of the fields that the writer named. */
  fields: string[];
}

/** Gives what the server adds to a client's writes. */
export type Follow = (uid: string, written: WrittenDocument[]) => Write[];

export const createFollow =
  (store: Pick<DocumentStore, 'get'>, followUps: Record<string, FollowUp>): Follow =>
  (uid, written) => {
    const added: Write[] = [];
    const call = {
      id: generateFirestoreId,
      get: (path: string) => {
        const document = store.get(path);
        return document && toPlain(document.fields);
      },
      set: (path: string, data: Data) => void added.push(writeSet(path, data, false)),
      update: (path: string, changes: Data) => void added.push(writeUpdate(path, changes)),
    };
    for (const { path, before, after, fields } of written) {
      if (!before || !after) continue;
      followUps[collectionsOf(path)]?.(call, {
        path,
        id: lastName(path),
        uid,
        fields,
        before: toPlain(before.fields),
        data: toPlain(after.fields),
      });
    }
    return added;
  };
