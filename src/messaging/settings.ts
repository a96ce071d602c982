import { SECOND } from '../core/time';

/** Waits of the messaging core, in milliseconds; a test may shorten them. */
export const messagingSettings = {
  /** How long the app waits for the server before it goes on with what the device holds. */
  patience: 3 * SECOND,
  /** What a device with chats shows first has its time for itself: the loaders begin so much later. */
  headStart: 500,
  /** New messages are stored at most so often. */
  storeInterval: 500,
  /** After a failure. */
  retryWait: 5 * SECOND,
  /** Chats that are loaded at once. */
  parallelLoads: 10,
  /** Campaigns whose sheets are kept live; those of an open chat are so in any case. */
  liveSheets: 20,
};
