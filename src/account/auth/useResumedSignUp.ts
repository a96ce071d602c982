import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { continueSignUp } from '../../app/startup/authGate';
import firebase from '../../core/cloud';
import { useLatest } from '../../ui/form/fieldHooks';

/**
 * For the first steps. Who is signed in already has come here by the browser's back button, or at a start of the app in
 * the middle of the sign-up, and is sent on; for anybody else `reset` makes the form usable again.
 */
export const useResumedSignUp = (reset: () => void) => {
  const latestReset = useLatest(reset);
  useFocusEffect(
    useCallback(() => {
      if (firebase.auth().currentUser) continueSignUp();
      else latestReset.current();
    }, [latestReset]),
  );
};
