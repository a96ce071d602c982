import { afterAll, beforeEach, describe, expect, it, vi } from 'vitest';
import {
  BaseError,
  catchInternalError,
  getErrorMessage,
  handleError,
  InternalError,
  KnownError,
  knownError,
  LogError,
  UnknownError,
} from './errors';
import { host } from './host';
import { logger } from './logger';

const GENERIC = 'client:template.errors.generic';
const ACCESS = 'client:template.errors.access';

const withResponse = (response: object, message = 'own') => Object.assign(new Error(message), { response });

describe('the text for an error', () => {
  it.each([
    ['none', undefined, GENERIC],
    ['a bare text', 'oops', GENERIC],
    ['a message', new Error('full'), 'full'],
    ['text data', withResponse({ data: 'down' }), 'down'],
    ['empty text data', withResponse({ data: '' }), GENERIC],
    ['inner text', withResponse({ data: { data: 'as it is' } }), 'as it is'],
    [
      'a described inner text',
      withResponse({ data: { data: '{error: x, error_description: wrong {code}, y}\n}' } }),
      'wrong {code}, y',
    ],
    [
      'a Data.Message',
      withResponse({ data: { Data: { Message: 'told' }, description: 'not this' } }),
      'told',
    ],
    ['a description', withResponse({ data: { description: 'Refused' } }), 'Refused'],
    [
      'a description with errors',
      withResponse({ data: { description: 'Refused', data: { errors: ['one', { message: 'two' }] } } }),
      'Refused: one; two',
    ],
    ['status 401', withResponse({ status: 401, data: {} }), ACCESS],
    ['status 500', withResponse({ status: 500, data: {} }), 'own'],
    ['status 500 without a message', withResponse({ status: 500, data: {} }, ''), GENERIC],
  ])('%s', (_case, error, text) => {
    expect(getErrorMessage(error)).toBe(text);
  });
});

describe('handlers', () => {
  const toast = vi.spyOn(host, 'toast');
  beforeEach(() => {
    toast.mockClear();
    logger.clear();
  });
  afterAll(() => toast.mockRestore());
  const logged = () => logger.entries.map(({ kind, context, values }) => [kind, context, values[0]]);

  const LINE = 'zund/notAllowed - No - No';
  const ENTRY = (name: string) => ({ name, code: 'zund/notAllowed', message: 'No' });
  it.each([
    ['KnownError', KnownError, 'No', ['KNOWN ERROR: zund/notAllowed - No']],
    ['InternalError', InternalError, undefined, [LINE, ENTRY('InternalError')]],
    ['LogError', LogError, undefined, []],
    ['UnknownError', UnknownError, GENERIC, [LINE, ENTRY('UnknownError')]],
    ['BaseError', BaseError, GENERIC, [LINE, ENTRY('BaseError')]],
  ])('handleError with a %s', (_name, Kind, shown, values) => {
    handleError(new Kind('No', 'zund/notAllowed'), 'Screen save', { campaignId: 'c1' });
    expect(toast.mock.calls).toEqual(shown ? [['error', shown]] : []);
    expect(logged()).toEqual(values.map((value, i) => [i ? 'error' : 'info', 'Screen save', value]));
  });

  it('shows a text only through knownError', () => {
    handleError('oops');
    knownError('Pick a name');
    knownError(new Error('Bad link'));
    expect(toast.mock.calls.map(([, text]) => text)).toEqual([GENERIC, 'Pick a name', 'Bad link']);
    expect(logged().slice(-2)).toEqual([
      ['info', undefined, 'KNOWN ERROR: tessaro/known-error - Pick a name'],
      ['info', undefined, 'KNOWN ERROR: unknown - Bad link'],
    ]);
  });

  it('logs in silence what a sign-out breaks off', () => {
    const leaving = vi.spyOn(host, 'isLeaving').mockReturnValue(true);
    handleError(new Error('Database closing'));
    knownError('Refused');
    leaving.mockRestore();
    expect(toast).not.toHaveBeenCalled();
    expect(logged()).toHaveLength(3);
  });

  it('catches the failure of a promise', async () => {
    await Promise.reject(new Error('locked')).catch(catchInternalError('logout resetDb'));
    expect(toast).not.toHaveBeenCalled();
    expect(logged()[0]).toEqual(['info', 'logout resetDb', 'unknown code - locked - locked']);
  });
});
