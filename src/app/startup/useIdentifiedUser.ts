import { useEffect } from 'react';
import { logger } from '../../core/logger';
import { useUserId } from '../../core/store';

/** Tells the logger whose log it keeps. */
export const useIdentifiedUser = () => {
  const userId = useUserId();
  useEffect(() => {
    if (userId) logger.identifyUser(userId);
  }, [userId]);
};
