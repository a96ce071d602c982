import { randomBytes } from 'node:crypto';
import type { DocumentStore } from '../../store/documents';
import { invalid } from '../../store/documents/fault';
import { createReadLog, type ReadLog } from '../../store/documents/readLog';

/** A server library that died must not hold up the others for longer. */
const LONGEST_TURN = 5000;
const KEPT = 270_000;

/**
 * Transactions of server libraries, which spread over several requests. They take turns: rivals would otherwise meet
 * only at the commit, and the library then waits for a second before it tries again.
 */
export const createTransactions = (store: DocumentStore) => {
  const open = new Map<string, { log: ReadLog; end: () => void; timer: NodeJS.Timeout }>();
  let line = Promise.resolve();

  const find = (id: unknown) => {
    const transaction = open.get(String(id));
    if (!transaction) throw invalid('The referenced transaction has expired or is no longer valid.');
    return transaction;
  };

  return {
    async begin(isReadOnly: boolean): Promise<string> {
      let end = () => undefined as void;
      if (!isReadOnly) {
        const before = line;
        line = new Promise(resolve => {
          end = resolve;
        });
        await before;
        setTimeout(end, LONGEST_TURN).unref();
      }
      const id = randomBytes(12).toString('base64');
      const timer = setTimeout(() => open.delete(id), KEPT).unref();
      open.set(id, { log: createReadLog(store), end, timer });
      return id;
    },
    log: (id: unknown) => find(id).log,
    end(id: unknown) {
      const transaction = open.get(String(id));
      if (!transaction) return;
      open.delete(String(id));
      clearTimeout(transaction.timer);
      transaction.end();
    },
  };
};
