/*
 * Notes when each document read was last updated and what each query returned, then asks the store
 * again to see whether both still hold.
 */
import type { DocumentStore } from './index';
import type { Query, StoredDocument } from './query';

/** What a transaction has read. It may be stored only while all of that is still so. */
export interface ReadLog {
  document(path: string, document: StoredDocument | undefined): void;
  query(query: Query, results: StoredDocument[]): void;
  isFresh(): boolean;
}

const print = (documents: StoredDocument[]) =>
  documents.map(({ path, updated }) => `${path}@${updated}`).join();

export const createReadLog = (store: DocumentStore): ReadLog => {
  const documents = new Map<string, number | undefined>();
  const queries: [Query, string][] = [];
  return {
    document: (path, document) => {
      // The first read counts. `has` also finds a document noted as absent, whose entry is
      // undefined and which must still be absent later.
      if (!documents.has(path)) documents.set(path, document?.updated);
    },
    query: (query, results) => void queries.push([query, print(results)]),
    isFresh: () =>
      [...documents].every(([path, updated]) => store.get(path)?.updated === updated) &&
      queries.every(([query, results]) => print(store.run(query)) === results),
  };
};
