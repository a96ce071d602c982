import { isAndroid, isIOS } from './env';
import { ERROR_CODES, ERRORS_KEYS_MAP } from './errorCodes';
import { knownError, unknownError } from './errors';
import { host } from './host';

interface Failure {
  code?: string;
  message?: string;
}

/** Not every known code has a text: the translation then gives its key back, and the general text serves. */
const getText = (code: string) => {
  const path = `errors.${code}`;
  const text = host.translate(`shared:${path}`);
  return text === path || text === `shared:${path}` ? '' : text;
};

/** Shows one toast: the text of a known refusal, else the general one. True for a known refusal. */
export const handleServerError = (error: unknown, context?: string) => {
  const { code = '', message = '' } = (error ?? {}) as Failure;
  const known = [code, message].find(text => Object.hasOwn(ERRORS_KEYS_MAP, text));
  if (!known) {
    unknownError(error, context);
    return false;
  }
  // The server words a refused argument for the user.
  knownError(code === ERROR_CODES.INVALID_ARGUMENT ? message : getText(known), context);
  return true;
};

/** Whether the failure is a lost connection, after which a later try may work. */
export const checkIfNetworkError = (error?: unknown) => {
  if (!error) return false;
  const { code, message } = error as Failure;
  return (
    message === 'Network Error' ||
    // So the cloud's client reports an unanswered call, on phones too; the server never refuses with this code.
    code === 'internal' ||
    // An answer that did not come in time; what was asked for may have been done.
    code === 'deadline-exceeded' ||
    // So it reports an unanswered read, and a server that is just stopping.
    (code === 'unavailable' && (!isAndroid || message === 'UNAVAILABLE')) ||
    (isIOS && code === 'unknown' && message === 'The Internet connection appears to be offline.')
  );
};
