import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { host, registerHost } from './host';
import { checkIfNetworkError } from './networkErrors';
import { handleServerError } from './serverErrors';

const GENERIC = 'client:template.errors.generic';
const TEXTS: Record<string, string> = {
  'shared:errors.zund/usernameTaken': 'Taken',
  'shared:errors.auth/invalid-email': 'Invalid',
};
const before = { ...host };
const toast = vi.fn();

beforeEach(() => registerHost({ toast, translate: key => TEXTS[key] ?? key }));
afterEach(() => {
  registerHost(before);
  toast.mockReset();
});

it.each([
  [{ code: 'auth/invalid-email', message: 'Firebase: …' }, 'Invalid', true],
  [{ code: 'failed-precondition', message: 'zund/usernameTaken' }, 'Taken', true],
  [{ code: 'invalid-argument', message: 'Name: at most 30 characters' }, 'Name: at most 30 characters', true],
  [{ code: 'invalid-argument', message: '' }, GENERIC, true],
  [{ code: 'failed-precondition', message: 'zund/campaignFull' }, GENERIC, true], // known, but no catalog has a text
  [{ code: 'toString', message: 'constructor' }, GENERIC, false],
  [{ code: 'internal', message: 'internal' }, 'client:template.errors.network', false],
  [undefined, GENERIC, false],
])('%o shows one toast', (error, text, known) => {
  expect(handleServerError(error, 'Test')).toBe(known);
  expect(toast.mock.calls).toEqual([['error', text]]);
});

it.each([
  [undefined, false],
  [{ message: 'Network Error' }, true],
  [{ code: 'internal', message: 'internal' }, true],
  [{ code: 'deadline-exceeded', message: 'deadline-exceeded' }, true],
  [{ code: 'unavailable', message: 'The service is unavailable' }, true],
  [{ code: 'unknown', message: 'The Internet connection appears to be offline.' }, false],
  [{ code: 'failed-precondition', message: 'zund/notAllowed' }, false],
])('a browser takes %o for a lost connection: %s', (error, lost) => {
  expect(checkIfNetworkError(error)).toBe(lost);
});
