import { useEffect, useState } from 'react';
import { CHAT_TYPES } from '../../core/chatEnums';
import { catchInternalError } from '../../core/errors';
import { wait } from '../../core/wait';
import { fsChats } from '../../data/app';
import { OP } from '../../data/db/vocabulary';
import type { Release } from '../../data/local/types';
import { connection } from '../../platform/connection';
import { messagingSettings } from '../settings';

/**
 * Without a connection the first answer of the server may never come. A device that already has chats then goes on with
 * what it holds; one without any has nothing to show before that. Join requests do not count: they come on a road of
 * their own, also to a device that still loads for the first time.
 */
const waitForPatience = async () => {
  const isConnected = await connection.isConnected();
  if (isConnected) await wait(messagingSettings.patience);
  return (await fsChats.where('type', OP.NOT_EQUAL, CHAT_TYPES.ATJ).localCount()) > 0;
};

/** Runs a loader while it is given; true until it has handled what it loaded first. */
export const useFirstLoad = (
  start: ((onLoaded: () => void) => Release) | undefined,
  dependencies: readonly unknown[],
) => {
  const [isLoading, setIsLoading] = useState(true);
  useEffect(() => {
    if (!start) return undefined;
    let isStopped = false;
    const onLoaded = () => {
      if (!isStopped) setIsLoading(false);
    };
    const release = start(onLoaded);
    waitForPatience()
      .then(mayGoOn => mayGoOn && onLoaded())
      .catch(catchInternalError('useFirstLoad'));
    return () => {
      isStopped = true;
      release();
    };
    // oxlint-disable-next-line react/exhaustive-deps -- the caller gives them
  }, dependencies);
  return isLoading;
};
