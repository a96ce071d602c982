import type { ServerResponse } from 'node:http';
import type { GroupedType } from '../../src/core/groupedTypes';
import { wait } from '../../src/core/wait';
import { type Functions, findOperation, toAnswer } from '../operations/calls';
import { type Call, Refusal } from '../operations/cloud';
import type { TestSwitches } from '../options';
import type { Caller } from '../rules/guard';
import { Fault, STATUS, type Status } from '../store/documents/fault';
import {
  allowOrigin,
  type Handler,
  isCall,
  isObject,
  parseObject,
  readBody,
  sendJson,
  sendUnavailable,
} from './http';

interface FunctionParts {
  functions: Functions;
  /** What all calls have in common. */
  call: Omit<Call, 'uid'>;
  identify: (authorization: string) => Caller | undefined;
  test: TestSwitches;
  /** Milliseconds; the client itself gives up after 70 seconds. */
  timeout?: number;
}

/** Room for a picture in a message or a profile. */
const MAX_BODY = 10 * 1024 * 1024;

const SIGN_IN = 'Sign in first';

/** Sent again when the answer was lost, by a caller whose account is then gone. */
const REPEATABLE = new Set<string>(['USER_DELETE_ACCOUNT'] satisfies GroupedType[]);

/**
 * Server operations as callable functions. The status INTERNAL is never sent: a browser reports a lost
 * connection by the same code, and the app would send its message again for ever.
 */
export const createFunctionHandler = (parts: FunctionParts): Handler => {
  const { functions, test, timeout = 60_000 } = parts;

  const run = async (path: string, authorization: string | undefined, text: string | undefined) => {
    const caller = authorization ? parts.identify(authorization) : undefined;
    // First of all, so that strangers cause no work.
    if (!caller && (authorization || !functions.open.has(nameOf(path)))) fail('UNAUTHENTICATED', SIGN_IN);
    if (text === undefined) throw new CallError('INVALID_ARGUMENT', 'This is too large to send.');
    const body = parseObject(text);
    const args = isObject(body.data) ? body.data : {};
    const { name, operation } =
      findOperation(functions, nameOf(path), args) ?? fail('NOT_FOUND', 'There is no such function');
    if (caller?.stranger && !functions.open.has(name) && !REPEATABLE.has(name)) {
      fail('UNAUTHENTICATED', SIGN_IN);
    }

    const fault = Object.hasOwn(test.operations, name) ? test.operations[name] : undefined;
    if (fault?.delay) await wait(fault.delay);
    if (fault?.refuse) fail(toStatus(fault.refuse.code), fault.refuse.message);
    const work = operation({ ...parts.call, uid: caller?.uid ?? '' }, args);
    const data = await within(timeout, work, name);
    return { answer: { result: toAnswer(data) }, isLost: fault?.loseAnswer };
  };

  return async (request, response, url) => {
    if (allowOrigin(request, response)) return;
    const text = await readBody(request, MAX_BODY);
    try {
      if (!isCall(request)) fail('INVALID_ARGUMENT', 'A function is called by POST.');
      const { answer, isLost } = await run(url.pathname, request.headers.authorization, text);
      if (isLost) response.destroy();
      else sendJson(response, 200, answer);
    } catch (error) {
      sendFailure(response, error, url.pathname);
    }
  };
};

class CallError extends Error {
  readonly status: Status;
  constructor(status: Status, message: string) {
    super(message);
    this.status = status;
  }
}

const fail = (status: Status, message: string): never => {
  throw new CallError(status, message);
};

const nameOf = (path: string) => /^\/[\w-]+\/[\w-]+\/(\w+)$/.exec(path)?.[1] ?? '';

/** The work itself cannot be stopped; its late failure is still worth a line in the log. */
const within = async <T>(timeout: number, work: Promise<T>, name: string): Promise<T> => {
  let timer: NodeJS.Timeout | undefined;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      reject(new CallError('DEADLINE_EXCEEDED', 'The server took too long'));
      work.catch((error: unknown) => console.error(`${name}, after its time ran out:`, error));
    }, timeout);
  });
  try {
    return await Promise.race([work, late]);
  } finally {
    clearTimeout(timer);
  }
};

const toStatus = (code: string): Status => {
  const status = code.toUpperCase().replaceAll('-', '_');
  return Object.hasOwn(STATUS, status) ? (status as Status) : 'UNKNOWN';
};

const sendFailure = (response: ServerResponse, error: unknown, path: string) => {
  if (error instanceof Fault && error.status === 'UNAVAILABLE') return sendUnavailable(response);
  const isExpected = error instanceof Refusal || error instanceof CallError;
  if (!isExpected) console.error(`${path}:`, error);
  const status =
    error instanceof Refusal ? toStatus(error.code) : error instanceof CallError ? error.status : 'UNKNOWN';
  const message = isExpected ? error.message : 'The server failed';
  sendJson(response, STATUS[status][1], { error: { status, message } });
};
