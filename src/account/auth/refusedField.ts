/*
 * Turns an error code from the server into a message at a form field. Whoever calls the result
 * learns by false that the text has found no place and must be told elsewhere.
 */
import type { RefObject } from 'react';
import { ERROR_CODES } from '../../core/errorCodes';
import type { TellAtField } from '../../core/serverErrors';
import type { FormController } from '../../ui/form/formController';

type Fields = Partial<Record<string, string>>;

/**
 * A map given by the caller replaces this one; the two are not merged.
 */
const FIELDS: Fields = {
  [ERROR_CODES.FIREBASE_AUTH_INVALID_EMAIL]: 'email',
  [ERROR_CODES.FIREBASE_AUTH_EMAIL_ALREADY_IN_USE]: 'email',
  [ERROR_CODES.FIREBASE_AUTH_USER_NOT_FOUND]: 'email',
  [ERROR_CODES.FIREBASE_AUTH_WRONG_PASSWORD]: 'password',
  [ERROR_CODES.ZUND_USERNAME_TAKEN]: 'username',
};

/** Tells what only the server can refuse at the field that it means, and leads there. */
export const atFieldOf =
  (form: RefObject<FormController | null>, fields = FIELDS): TellAtField =>
  (code, text) => {
    // The form is looked up only when an error comes, so the ref may still be empty when the
    // handler is made. For a taken username, `refuse` gets `{ username: text }`.
    const field = fields[code];
    if (!field || !form.current) return false;
    form.current.refuse({ [field]: text });
    return true;
  };
