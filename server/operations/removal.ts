import type { Cloud, Found, Query } from './cloud';

/** As many as one transaction of the real service bears. */
export const BATCH = 400;

/** Removes all documents of a collection, or all that a query finds, for good. `before` ends what hangs on them, and may see one twice. */
export const removeCollection = async (
  cloud: Pick<Cloud, 'query' | 'transaction'>,
  from: string | Pick<Query, 'from' | 'where'>,
  before: (document: Found) => Promise<unknown> = async () => undefined,
) => {
  const query = typeof from === 'string' ? { from } : from;
  for (;;) {
    const found = await cloud.query({ ...query, limit: BATCH });
    for (const document of found) await before(document);
    await cloud.transaction(async transaction => {
      for (const { path } of found) transaction.remove(path);
    });
    if (found.length < BATCH) return;
  }
};
