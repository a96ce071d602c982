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

/** Given the code of a known refusal and its text; true when that was told at the field of a form that it means. */
export type TellAtField = (code: string, text: string) => boolean;

/**
 * Shows one toast: the text of a known refusal, unless `tellAtField` has shown it, else the general one. True for a known
 * refusal.
 */
export const handleServerError = (error: unknown, context?: string, tellAtField?: TellAtField) => {
  const { code = '', message = '' } = (error ?? {}) as Failure;
  const known = [code, message].find(text => Object.hasOwn(ERRORS_KEYS_MAP, text));
  if (!known) {
    unknownError(error, context);
    return false;
  }
  // The server words a refused argument for the user.
  const text = code === ERROR_CODES.INVALID_ARGUMENT ? message : getText(known);
  if (!text || !tellAtField?.(known, text)) knownError(text, context);
  return true;
};
