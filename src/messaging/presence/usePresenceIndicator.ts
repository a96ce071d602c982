/*
 * Reports the current user's presence while the calling component is mounted; a new user id ends
 * the old report before the next begins.
 */
import { useEffect } from 'react';
import { getDatabase } from '../../core/cloud/data';
import { useUserId } from '../../core/store';
import { getAppState, onAppStateChange } from '../../platform/appState';
import { followPresence } from './presence';

export const usePresenceIndicator = () => {
  const userId = useUserId();
  useEffect(
    () =>
      userId ? followPresence({ database: getDatabase(), getAppState, onAppStateChange }, userId) : undefined,
    [userId],
  );
};
