import { useEffect } from 'react';
import { callableMessageDelete, callableMessageUpdate, callableSendMessage } from '../../core/callables';
import buildConfig from '../../core/env';
import { fsMessages } from '../../data/app/messages';
import { connection } from '../../platform/connection';
import { createMessageQueue } from './messageQueue';

export const startMessageQueue = createMessageQueue({
  messages: fsMessages,
  calls: { send: callableSendMessage, update: callableMessageUpdate, remove: callableMessageDelete },
  build: buildConfig.BUILD,
});

/** Sends the user's messages for as long as it is mounted. */
export const useMessageQueue = () => {
  useEffect(() => {
    const queue = startMessageQueue();
    const stopFollowing = connection.onChange(isConnected => {
      if (isConnected) queue.wake();
    });
    return () => {
      stopFollowing();
      queue.stop();
    };
  }, []);
};
