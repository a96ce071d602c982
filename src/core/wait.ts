/*
 * A pause as a promise, which never rejects or ends early.
 */
import { SECOND } from './time';

export const wait = (milliseconds = SECOND) =>
  new Promise<void>(resolve => {
    setTimeout(resolve, milliseconds);
  });
