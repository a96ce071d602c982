import { useEffect } from 'react';
import { callableMessageDelete, callableMessageUpdate, callableSendMessage } from '../../core/callables';
import buildConfig from '../../core/env';
import { catchInternalError } from '../../core/errors';
import { fsMessages } from '../../data/app/messages';
import { localSettings } from '../../data/local/settings';
import { connection } from '../../platform/connection';
import { createMessageQueue } from './messageQueue';

export const startMessageQueue = createMessageQueue({
  messages: fsMessages,
  calls: { send: callableSendMessage, update: callableMessageUpdate, remove: callableMessageDelete },
  build: buildConfig.BUILD,
});

/** Runs the queue until `ended`, and starts it again at each return of the connection. */
const sendUntil = async (ended: Promise<void>) => {
  const queue = startMessageQueue();
  const stopFollowing = connection.onChange(isConnected => {
    if (isConnected) queue.wake();
  });
  await ended;
  stopFollowing();
  queue.stop();
};

/** Sends the user's messages for as long as it is mounted. Tabs that share a database leave it to one of them. */
export const useMessageQueue = () => {
  useEffect(() => {
    const { engine } = localSettings;
    let end = () => {};
    const ended = new Promise<void>(resolve => {
      end = resolve;
    });
    const send = () => sendUntil(ended);
    (engine.inOneTab?.('messages', send) ?? send()).catch(catchInternalError('useMessageQueue'));
    return end;
  }, []);
};
