import { isDebug } from './env';
import { getErrorMessage, getGenericError, getUnknownError, read } from './errorTexts';
import { host } from './host';
import { logger } from './logger';
import { Toast } from './toast';

export {
  getAccessError,
  getBrantelErrorMessage,
  getBrantelErrorsFromDataArray,
  getErrorMessage,
  getGenericError,
} from './errorTexts';

export class BaseError extends Error {
  // Written out, because a build shortens the names of classes.
  override name = 'BaseError';
  readonly code?: string;
  constructor(message?: string, code?: string) {
    super(message);
    this.code = code;
  }
}
/** The user should read its text. */
export class KnownError extends BaseError {
  override name = 'KnownError';
}
/** Logged, not shown. */
export class InternalError extends BaseError {
  override name = 'InternalError';
}
/** Neither shown nor logged. */
export class LogError extends BaseError {
  override name = 'LogError';
}
/** Logged, and shown with a general text, or as a lost connection. */
export class UnknownError extends BaseError {
  override name = 'UnknownError';
}

export const createError = (text: string) => Object.assign(new Error(text), { code: 'tessaro/known-error' });

const asText = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : '';

export const getErrorLog = (error: unknown) =>
  `${asText(read(error, 'code')) || 'unknown code'} - ${asText(read(error, 'message'))} - ${getErrorMessage(error)}`;

const report = (error: unknown, context?: string, ...extra: unknown[]) => {
  logger.info(context, getErrorLog(error), ...extra);
  logger.error(error, context, ...extra);
};

const tell = (text: string) => {
  if (!host.isLeaving()) Toast.error(text);
};

export const knownError = (errorOrText: unknown, context?: string, ...extra: unknown[]) => {
  const error = typeof errorOrText === 'string' ? createError(errorOrText) : errorOrText;
  tell(getErrorMessage(error));
  const code = asText(read(error, 'code')) || 'unknown';
  logger.info(context, `KNOWN ERROR: ${code} - ${asText(read(error, 'message'))}`, ...extra);
};

export const internalError = report;

export const unknownError = (error: unknown, context?: string, ...extra: unknown[]) => {
  tell(getUnknownError(error));
  report(error, context, ...extra);
};

/** For a failure that is expected: only who develops sees it, in the console. */
export const logError = (error: unknown, context?: string, ...extra: unknown[]) => {
  if (isDebug) console.debug(context, getErrorLog(error), ...extra);
};

export const handleError = (error: unknown, context?: string, ...extra: unknown[]) => {
  if (error instanceof KnownError) knownError(error, context, ...extra);
  else if (error instanceof InternalError) internalError(error, context, ...extra);
  else if (error instanceof LogError) logError(error, context);
  else unknownError(error, context, ...extra);
};
export default handleError;

type Handler = typeof handleError;
const catchWith =
  (handler: Handler) =>
  (context?: string, ...extra: unknown[]) =>
  (error: unknown) =>
    handler(error, context, ...extra);

// For the failure of a promise: `save().catch(catchError('Screen save'))`.
export const catchError = catchWith(handleError);
export const catchKnownError = catchWith(knownError);
export const catchInternalError = catchWith(internalError);
export const catchUnknownError = catchWith(unknownError);

export const thrownUnexpected = (): never => {
  throw new Error(getGenericError());
};
