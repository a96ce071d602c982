/*
 * Keeps asking whether Firestore's pending writes have reached the server, and turns true when one
 * wait lasts longer than the limit. Each round races a timer against the wait; once the wait ends,
 * the flag drops and the next round starts after a pause of the same length.
 */
import { waitForPendingWrites } from 'firebase/firestore';
import { useEffect, useState } from 'react';
import { getFirestore } from '../../core/cloud/data';
import { internalError } from '../../core/errors';
import { SECOND } from '../../core/time';

const LIMIT = 2 * SECOND;
const waitForServer = () => waitForPendingWrites(getFirestore());

/** Whether the server has let something that was written here wait for longer than a moment. */
export const useFirestoreHavePendingWrites = (waitForWrites = waitForServer) => {
  const [havePendingWrites, setPending] = useState(false);
  useEffect(() => {
    let isShown = true;
    // Holds either the limit of the running wait or the pause before the next one. The two never
    // overlap, so the cleanup has one timer to clear.
    let timer: ReturnType<typeof setTimeout>;
    const check = async () => {
      timer = setTimeout(() => setPending(true), LIMIT);
      try {
        await waitForWrites();
      } catch (error) {
        clearTimeout(timer);
        internalError(error, 'useFirestoreHavePendingWrites waitForPendingWrites');
        return;
      }
      clearTimeout(timer);
      // The wait itself can't be cancelled and may end after unmounting; without this test it
      // would start another round.
      if (!isShown) return;
      setPending(false);
      timer = setTimeout(() => void check(), LIMIT);
    };
    void check();
    return () => {
      isShown = false;
      clearTimeout(timer);
    };
  }, [waitForWrites]);
  return havePendingWrites;
};
