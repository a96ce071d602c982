import { ERROR_CODES } from '../../../core/errorCodes';
import { KnownError } from '../../../core/errors';

/** The user thought better of it, which nobody needs to be told. */
export const createCancellation = () =>
  new KnownError(ERROR_CODES.FIREBASE_AUTH_USER_CANCELLED, ERROR_CODES.FIREBASE_AUTH_USER_CANCELLED);
