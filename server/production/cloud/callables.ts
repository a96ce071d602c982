import { type CallableOptions, type CallableRequest, HttpsError, onCall } from 'firebase-functions/v2/https';
import { type Functions, findOperation, GROUPED, toAnswer } from '../../operations/calls';
import { type Call, type Data, Refusal } from '../../operations/cloud';

/** Codes of the cloud's services for a state that passes: too much at once, or a service that is away. */
const PASSING = new Set<unknown>([
  4,
  8,
  10,
  14,
  'aborted',
  'unavailable',
  'deadline-exceeded',
  'resource-exhausted',
]);

/**
 * The app keeps what it wanted to send when it hears "unavailable". "internal" is never said: a browser reports a lost
 * connection by the same code.
 */
const toFailure = (error: unknown, name: string) => {
  if (error instanceof HttpsError) return error;
  if (error instanceof Refusal) return new HttpsError(error.code, error.message);
  console.error(`${name}:`, error);
  return PASSING.has((error as { code?: unknown } | undefined)?.code)
    ? new HttpsError('unavailable', 'UNAVAILABLE')
    : new HttpsError('unknown', 'The server failed');
};

/** One deployed function for all grouped operations, and one for each with a name of its own. */
export const createCallables = (
  functions: Functions,
  getCall: () => Omit<Call, 'uid'>,
  options: CallableOptions,
) => {
  const serve =
    (called: string) =>
    async ({ auth, data }: CallableRequest<unknown>) => {
      const args = typeof data === 'object' && data !== null ? (data as Data) : {};
      const { name, operation } = findOperation(functions, called, args) ?? {};
      const isStranger = !auth || auth.token.firebase.sign_in_provider === 'anonymous';
      if (isStranger && !(name && functions.open.has(name)))
        throw new HttpsError('unauthenticated', 'Sign in first');
      if (!operation || !name) throw new HttpsError('not-found', 'There is no such function');
      try {
        return toAnswer(await operation({ ...getCall(), uid: auth?.uid ?? '' }, args));
      } catch (error) {
        throw toFailure(error, name);
      }
    };
  return Object.fromEntries(
    [GROUPED, ...Object.keys(functions.direct)].map(name => [name, onCall(options, serve(name))]),
  );
};
