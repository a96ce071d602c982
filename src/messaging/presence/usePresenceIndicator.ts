import { useEffect } from 'react';
import firebase from '../../core/cloud';
import { useUserId } from '../../core/store';
import { getAppState, onAppStateChange } from '../../platform/appState';
import { followPresence } from './presence';

export const usePresenceIndicator = () => {
  const userId = useUserId();
  useEffect(
    () =>
      userId
        ? followPresence({ database: firebase.database(), getAppState, onAppStateChange }, userId)
        : undefined,
    [userId],
  );
};
