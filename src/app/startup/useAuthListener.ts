import { useEffect, useState } from 'react';
import firebase from '../../core/cloud';
import { getUserId } from '../../core/store';
import { followRecord, followSignIn, updateFirebaseAuthLanguageCode } from './authGate';
import { useUserActive } from './userActive';

/** Whether the signed-in app may show; the app's top navigator mounts it, once. */
export const useAuthListener = () => {
  // On a weak network the service may not have said yet who is signed in: then it is who was at the last start.
  const [userId, setUserId] = useState(() => firebase.auth().currentUser?.uid ?? getUserId());
  const [userActive] = useUserActive();

  useEffect(() => {
    updateFirebaseAuthLanguageCode();
    return followSignIn(setUserId);
  }, []);
  useEffect(() => (userId ? followRecord(userId) : undefined), [userId]);
  return !!userId && userActive === true;
};
