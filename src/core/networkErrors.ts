import { isAndroid, isIOS } from './env';

/** Failures come from many libraries; most have a code. */
export const getErrorCode = (error: unknown) => (error as { code?: string } | null | undefined)?.code;

/** Whether the failure is a lost connection, after which a later try may work. */
export const checkIfNetworkError = (error?: unknown) => {
  if (!error) return false;
  const { code, message } = error as { code?: string; message?: string };
  return (
    message === 'Network Error' ||
    // So the cloud's client reports an unanswered call, on phones too; the server never refuses with this code.
    code === 'internal' ||
    // An answer that did not come in time; what was asked for may have been done.
    code === 'deadline-exceeded' ||
    code === 'auth/network-request-failed' ||
    // So it reports an unanswered read, and a server that is just stopping.
    (code === 'unavailable' && (!isAndroid || message === 'UNAVAILABLE')) ||
    (isIOS && code === 'unknown' && message === 'The Internet connection appears to be offline.')
  );
};
