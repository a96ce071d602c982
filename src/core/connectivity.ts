import { useSyncExternalStore } from 'react';
import { connection } from '../platform/connection';
import { catchInternalError } from './errors';
import { createListeners } from './listeners';

/** Absent until the device has reported; whoever asks then counts as not connected. */
let isConnected: boolean | undefined;
const listeners = createListeners();

const report = (connected: boolean) => {
  isConnected = connected;
  listeners.tell();
  return connected;
};

export const isConnectedFetch = () => connection.isConnected();
/** Also tells everyone who follows it. */
export const isConnectedRefresh = async () => report(await connection.isConnected());

// For the whole run, so that the first screen finds the answer.
connection.onChange(report);
isConnectedRefresh().catch(catchInternalError('connectivity'));

export const getIsConnected = () => isConnected === true;
export const useIsConnected = () =>
  useSyncExternalStore(
    listeners.subscribe,
    () => isConnected,
    () => isConnected,
  );
