/** The cloud client can be asked once a user is signed in, until their logout. */
import type { Firestore } from 'firebase/firestore';
import firebase, { startCloud } from '../../core/cloud';
import { getFirestore } from '../../core/cloud/data';
import { BaseError } from '../../core/errors';
import { getErrorCode } from '../../core/networkErrors';
import { tryLater } from '../../core/persist';
import type { OnError, Release } from '../local/types';
import { isRefusal } from './refusals';

/** A restored user is there only after the client's first authentication state. */
export const waitAuthInitialization = async () => {
  await startCloud();
  await firebase.auth().authStateReady();
};

type Preparation = (firestore: Firestore) => Promise<void>;
const preparations = new Set<Preparation>();
let prepared: Promise<void> = Promise.resolve();

/** Runs before the next access to the cloud by a signed-in user. */
export const prepareNextAccess = (preparation: Preparation) => void preparations.add(preparation);

/** One that has failed runs again before the next access. */
const prepare = async (firestore: Firestore) => {
  const due = [...preparations];
  preparations.clear();
  try {
    await Promise.all(due.map(preparation => preparation(firestore)));
  } catch (error) {
    for (const preparation of due) preparations.add(preparation);
    throw error;
  }
};

/** Nothing can be read without a user, and a client that tried would disturb those of other tabs after the sign-in. */
export const openFirestore = async () => {
  await waitAuthInitialization();
  if (!firebase.auth().currentUser) throw new BaseError('Nobody is signed in', 'unauthenticated');
  const firestore = getFirestore();
  prepared = prepared.catch(() => undefined).then(() => prepare(firestore));
  await prepared;
  return firestore;
};

/**
 * A logout, here or in another tab, ends the client with all that still listens. Other failures share the codes of
 * these two, and the class is another one in each chunk that holds a part of the client.
 */
const SHUTDOWN = /^Firestore shutting down|^The client has already been terminated/;
export const isShutdown = (error: unknown) =>
  SHUTDOWN.test((error as Partial<Error> | undefined)?.message ?? '');

/** What asking again would not change. */
const isFinal = (error: unknown) => isRefusal(error) || getErrorCode(error) === 'unauthenticated';

/**
 * The listen starts when the client is ready, unless it was released before. An error ends it for good, as when the server
 * is too busy: then another one begins.
 */
export const listen = (
  start: (firestore: Firestore, fail: OnError) => Release,
  onError?: OnError,
): Release => {
  let release: Release | undefined;
  let isReleased = false;
  let tries = 0;
  const fail: OnError = error => {
    if (isReleased || isShutdown(error)) return;
    release?.();
    const isOver = isFinal(error);
    release = isOver ? undefined : tryLater(begin, tries);
    // Who knows of the failure is not told again.
    if (isOver || !tries++) onError?.(error);
  };
  const begin = () => {
    openFirestore()
      .then(firestore => {
        if (!isReleased) release = start(firestore, fail);
      })
      .catch(fail);
  };
  begin();
  return () => {
    isReleased = true;
    release?.();
  };
};
