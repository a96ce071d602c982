import { createListeners } from '../../core/listeners';
import { getErrorCode } from '../../core/networkErrors';
import type { RemoteWrite } from './remoteAdapter';

const listeners = createListeners<[write: RemoteWrite]>();

/** What cannot be sent yet is no refusal, nor is a client that a logout has ended. */
const REFUSALS: unknown[] = ['permission-denied', 'not-found', 'invalid-argument', 'failed-precondition'];

export const isRefusal = (error: unknown) => REFUSALS.includes(getErrorCode(error));

export const tellRefusal = (writes: readonly RemoteWrite[], error: unknown) => {
  if (!isRefusal(error)) return;
  for (const write of writes) listeners.tell(write);
};

/**
 * Hears of each write that the server has refused, long after its caller went on: the rows hold the server's values
 * again, or will in a moment. A browser that was closed in between sends its writes again, but does not say what became
 * of them.
 */
export const onRefusedWrite = listeners.subscribe;
