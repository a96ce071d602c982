/** Whether an operation works on local rows or on the cloud. */
import { DEFAULT_MODE, MODE, type Mode, type ReadOptions, SOURCE } from '../db/vocabulary';
import type { WriteOptions } from './types';

/** A write that is not for local rows alone goes to the cloud first. */
export const getOpDbMode = (dbMode: Mode | undefined, options?: WriteOptions): Mode =>
  options?.dbMode ?? dbMode ?? DEFAULT_MODE;

/** Any other read goes to the cloud and keeps a copy of what it gets. */
export const isLocal = (dbMode: Mode, options?: ReadOptions) => {
  if (options?.source === SOURCE.CACHE) return true;
  return options?.source !== SOURCE.SERVER && dbMode !== MODE.OFFLINE_FIRST;
};
