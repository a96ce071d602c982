import type { RemoteWrite } from './remoteAdapter';

/** By then the rows hold the server's values again, or will in a moment. */
type OnRefusal = (write: RemoteWrite) => void;

const listeners = new Set<OnRefusal>();

/** What cannot be sent yet is no refusal, nor is a client that a logout has ended. */
const REFUSALS: unknown[] = ['permission-denied', 'not-found', 'invalid-argument', 'failed-precondition'];

export const isRefusal = (error: unknown) =>
  REFUSALS.includes((error as { code?: unknown } | undefined)?.code);

export const tellRefusal = (writes: readonly RemoteWrite[], error: unknown) => {
  if (!isRefusal(error)) return;
  for (const write of writes) for (const listener of listeners) listener(write);
};

/**
 * Hears of each write that the server has refused, long after its caller went on. A browser that was closed in between
 * sends its writes again, but does not say what became of them.
 */
export const onRefusedWrite = (listener: OnRefusal) => {
  listeners.add(listener);
  return () => void listeners.delete(listener);
};
