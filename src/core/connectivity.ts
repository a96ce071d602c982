import { useSyncExternalStore } from 'react';
import { connection } from '../platform/connection';
import { catchInternalError } from './errors';

/** Absent until the device has reported; whoever asks then counts as not connected. */
let isConnected: boolean | undefined;
const listeners = new Set<() => void>();

const report = (connected: boolean) => {
  isConnected = connected;
  for (const listener of listeners) listener();
  return connected;
};

const subscribe = (listener: () => void) => {
  listeners.add(listener);
  return () => void listeners.delete(listener);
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
    subscribe,
    () => isConnected,
    () => isConnected,
  );
