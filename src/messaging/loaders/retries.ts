import { CHAT_STATUS } from '../../core/chatEnums';
import { fsChats } from '../../data/app';
import { OP } from '../../data/db/vocabulary';
import type { Release } from '../../data/local/types';
import { connection } from '../../platform/connection';
import { messagingSettings } from '../settings';

/** Waits double with each vain try, up to so many times the first. */
const LONGEST = 64;

/**
 * Loads again what has failed: when the connection returns, and after waits, since a device may be connected to a network
 * that leads nowhere.
 */
export const startRetries = (retry: () => Promise<void>, onError: (error: unknown) => void): Release => {
  const failed = () => fsChats.where('status', OP.EQUAL, CHAT_STATUS.ERROR);
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isBusy = false;
  let isStopped = false;
  let factor = 1;

  const schedule = () => {
    if (timer || isBusy || isStopped) return;
    timer = setTimeout(() => void run(), messagingSettings.retryWait * factor);
  };

  const run = async () => {
    if (isBusy || isStopped) return;
    clearTimeout(timer);
    timer = undefined;
    isBusy = true;
    try {
      await retry();
      factor = (await failed().localCount()) ? Math.min(factor * 2, LONGEST) : 1;
    } catch (error) {
      onError(error);
    }
    isBusy = false;
    if (factor > 1) schedule();
  };

  const releases = [
    failed().onSnapshot(rows => {
      if (rows.length) schedule();
    }, onError),
    connection.onChange(isConnected => {
      if (isConnected) void run();
    }),
  ];
  return () => {
    isStopped = true;
    clearTimeout(timer);
    for (const release of releases) release();
  };
};
