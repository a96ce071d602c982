/** How the shared caches of a local database listen on a reference. */
import { InternalError, internalError } from '../../core/errors';
import { type ReadOptions, SOURCE } from '../db/vocabulary';
import type { StartListen } from './refCache';
import type { Release } from './types';

/**
 * Makes the starters that begin a listen on a reference and bring its errors into one form. A
 * starter prefers the extra reference to the first and hands it, with both callbacks, to a listen
 * function that fixes the read options or calls the local count method. An error becomes an
 * InternalError with the label and the reference in its message, is reported, and only then
 * reaches the caller's own handler, if there is one. What the listen returns, a release function
 * or undefined, goes back unchanged.
 */
type OnValue = (value: never, ...more: never[]) => void;
type Listen = (onValue: OnValue, onError: (error: unknown) => void) => Release | undefined;

interface ListenableRef {
  path?: unknown;
  onSnapshot(options: ReadOptions, onValue: OnValue, onError: (error: unknown) => void): Release | undefined;
  onSnapshotLocalCount?: Listen;
  toString(): string;
}

const toInternalError = (error: unknown, label: string, ref: ListenableRef) => {
  // Object() turns null and undefined into an empty object, so taking the fields apart cannot
  // throw. A thrown string has no message field and is used as the message itself.
  const { message = String(error), code } = Object(error) as { message?: string; code?: string };
  return new InternalError(`${message} ${label}: ${ref.toString() || 'unknown'}`, code);
};

const createStarter =
  (label: string, listen: (ref: ListenableRef, ...callbacks: Parameters<Listen>) => Release | undefined) =>
  (...[ref, extraRef, onValue, onError]: Parameters<StartListen<ListenableRef>>) => {
    const listened = extraRef ?? ref;
    return listen(listened, onValue, error => {
      const internal = toInternalError(error, label, listened);
      internalError(internal);
      onError?.(internal);
    });
  };

const withOptions =
  (options: ReadOptions) =>
  (ref: ListenableRef, ...callbacks: Parameters<Listen>) =>
    ref.onSnapshot(options, ...callbacks);

/** The database's mode decides where to listen. */
export const startListener = createStarter('db listener', withOptions({}));
export const startLocalListener = createStarter('db listener local', withOptions({ source: SOURCE.CACHE }));
export const startRemoteListener = createStarter(
  'db listener remote',
  withOptions({ source: SOURCE.SERVER, force: true }),
);
export const startLocalCountListener = createStarter('db listener local count', (ref, ...callbacks) =>
  ref.onSnapshotLocalCount?.(...callbacks),
);
