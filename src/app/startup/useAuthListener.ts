import { useEffect, useState } from 'react';
import firebase from '../../core/cloud';
import { persist } from '../../core/persist';
import { getUserId } from '../../core/store';
import { loadSignedIn } from '../navigation/loadSignedIn';
import { followSignIn, updateFirebaseAuthLanguageCode } from './authGate';
import { useUserActive } from './userActive';

/** Its code may have to come first. */
const useRecord = (userId: string | undefined) =>
  useEffect(() => {
    if (!userId) return undefined;
    let isOver = false;
    let stop: (() => void) | undefined;
    void persist(loadSignedIn).then(({ followRecord }) => {
      if (!isOver) stop = followRecord(userId);
    });
    return () => {
      isOver = true;
      stop?.();
    };
  }, [userId]);

/** Whether the signed-in app may show; the app's top navigator mounts it, once. */
export const useAuthListener = () => {
  // On a weak network the service may not have said yet who is signed in: then it is who was at the last start.
  const [userId, setUserId] = useState(() => firebase.auth().currentUser?.uid ?? getUserId());
  const [userActive] = useUserActive();

  useEffect(() => {
    updateFirebaseAuthLanguageCode();
    return followSignIn(setUserId);
  }, []);
  useRecord(userId);
  return !!userId && userActive === true;
};
