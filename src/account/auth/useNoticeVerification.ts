import { reload } from 'firebase/auth';
import { useEffect } from 'react';
import { callableUserCheckEmailVerification } from '../../core/callables';
import firebase from '../../core/cloud';
import { logError } from '../../core/errors';
import { SECOND } from '../../core/time';
import { getAppState, onAppStateChange } from '../../platform/appState';
import { useLatest } from '../../ui/form/fieldHooks';

const LOOK_MS = 5 * SECOND;

/** Answers whether the server knows by now that the address is verified. */
const checkIsVerified = async () => {
  const user = firebase.auth().currentUser;
  if (!user) return false;
  await reload(user);
  return user.emailVerified && (await callableUserCheckEmailVerification());
};

/** Mails are read in another window or on another device: who comes back from there, or looks on, has no more to do. */
export const useNoticeVerification = (onVerified: () => void) => {
  const latest = useLatest(onVerified);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isLooking = false;
    let isOver = false;
    const look = async () => {
      clearTimeout(timer);
      if (isLooking || isOver || getAppState() !== 'active') return;
      isLooking = true;
      // Without a connection it is asked again, as it is while the mail is still unread.
      const isVerified = await checkIsVerified().catch((error: unknown) => {
        logError(error, 'useNoticeVerification');
        return false;
      });
      isLooking = false;
      if (isOver) return;
      if (isVerified) {
        isOver = true;
        latest.current();
      } else timer = setTimeout(() => void look(), LOOK_MS);
    };
    void look();
    const stop = onAppStateChange(() => void look());
    return () => {
      isOver = true;
      clearTimeout(timer);
      stop();
    };
  }, [latest]);
};
