import { useEffect, useState } from 'react';
import firebase from '../../core/cloud';
import { followRecord, followSignIn, updateFirebaseAuthLanguageCode } from './authGate';
import { useUserActive } from './userActive';

/** Whether the signed-in app may show; the app's top navigator mounts it, once. */
export const useAuthListener = () => {
  const [userId, setUserId] = useState(() => firebase.auth().currentUser?.uid);
  const [userActive] = useUserActive();

  useEffect(() => {
    updateFirebaseAuthLanguageCode();
    return followSignIn(setUserId);
  }, []);
  useEffect(() => (userId ? followRecord(userId) : undefined), [userId]);
  return !!userId && userActive === true;
};
