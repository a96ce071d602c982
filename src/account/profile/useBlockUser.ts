import { useState } from 'react';
import { logEvent } from '../../core/analytics';
import { callableUserBlock } from '../../core/callables';
import { unknownError } from '../../core/errors';

/** Blocks another user or ends it, and whether that is under way. Gives true when it is done; a failure is told here. */
export const useBlockUser = (userId: string, context: string) => {
  const [isChanging, setChanging] = useState(false);
  const change = async (block: boolean) => {
    setChanging(true);
    try {
      await callableUserBlock({ userId, block });
      logEvent(block ? 'USER_BLOCK' : 'USER_UNBLOCK');
      return true;
    } catch (error) {
      unknownError(error, context);
      return false;
    } finally {
      setChanging(false);
    }
  };
  return [change, isChanging] as const;
};
