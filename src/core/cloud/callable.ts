import { httpsCallable } from 'firebase/functions';
import { logError } from '../errors';
import { wait } from '../wait';
import firebase from '.';

interface CallOptions {
  /** Milliseconds; without it the client's own 70 s hold. */
  timeout?: number;
}
export type Callable<Args, Result> = (args: Args) => Promise<Result>;

const TRIES = 4;
const RETRY_WAIT = 200;
/** The client puts "functions/" before the server's code and the HTTP status, as in " [400]", behind its message. */
const cleanError = (error: unknown) => {
  if (!(error instanceof Error)) return;
  const failure = error as Error & { code?: unknown };
  if (typeof failure.code !== 'string' || !failure.code.startsWith('functions/')) return;
  failure.code = failure.code.slice('functions/'.length);
  failure.message = failure.message.replace(/ \[\d+\]$/, '');
};

const call = async <Args, Result>(name: string, options: CallOptions | undefined, args: Args) => {
  try {
    const answer = await httpsCallable<Args, Result>(firebase.functions(), name, options)(args);
    return answer?.data;
  } catch (error) {
    cleanError(error);
    throw error;
  }
};

export const cloudCallable =
  <Args, Result>(name: string, options?: CallOptions): Callable<Args, Result> =>
  async args => {
    try {
      return await call<Args, Result>(name, options, args);
    } catch (error) {
      logError(error, `callable ${name}`);
      throw error;
    }
  };

/** Tries again whatever the failure was, so the operation must be safe to repeat. */
export const cloudCallableWithRetry =
  <Args, Result>(name: string, options?: CallOptions, retryWait = RETRY_WAIT): Callable<Args, Result> =>
  async args => {
    for (let attempt = 1; ; attempt++) {
      try {
        return await call<Args, Result>(name, options, args);
      } catch (error) {
        logError(error, `callableWithRetry ${name} (${attempt})`);
        if (attempt === TRIES) throw error;
      }
      await wait(attempt ** 2 * retryWait);
    }
  };
