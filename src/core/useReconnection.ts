import { useEffect } from 'react';
import { connection } from '../platform/connection';

/** Tries again with the next network what has failed, maybe for want of one. */
export const useReconnection = (hasFailed: boolean, tryAgain: () => void) =>
  useEffect(() => {
    if (!hasFailed) return undefined;
    return connection.onChange(isConnected => {
      if (isConnected) tryAgain();
    });
  }, [hasFailed]);
