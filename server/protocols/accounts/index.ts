import type { Cloud } from '../../operations/cloud';
import type { Caller } from '../../rules/guard';
import { createCodeStore } from '../../store/codes';
import type { Database } from '../../store/database';
import { allowOrigin, type Handler, isCall, parseObject, readBody, sendJson } from '../http';
import { administratorCalls } from './administrator';
import { type Body, type Call, type Desk, textOf } from './desk';
import { emailCalls } from './email';
import { mailCodeCalls } from './mailCodes';
import { operationAccounts } from './operationAccounts';
import { createBrake } from './passwords';
import { phoneCalls } from './phone';
import { profileCalls } from './profile';
import { providerCalls } from './providers';
import { AccountError, refuse } from './refuse';
import { createSessions } from './sessions';
import { createSigner, loadSecret } from './tokens';

const MAX_BODY = 64 * 1024;
const CALL = /^\/(?:identitytoolkit|securetoken)\.googleapis\.com\/v\d\/([\w:]+)$/;
const ADMINISTRATOR_CALL = /^\/identitytoolkit\.googleapis\.com\/v\d\/projects\/[^/]+\/accounts(?::(\w+))?$/;

/** The client asks for these by GET. */
const QUESTIONS = new Set(['recaptchaParams', 'recaptchaConfig', 'projects', 'batchGet']);

interface AccountProtocol {
  handle: Handler;
  /** One call by its name on the wire, such as "accounts:signUp". */
  call: (name: string, body: Body) => Promise<object>;
  /** Takes an id token, with or without "Bearer" before it. */
  identify: (authorization: string) => Caller | undefined;
  forOperations: Cloud['accounts'];
}

type Parts = Omit<Desk, 'brake' | 'codes' | 'sessions'> & {
  database: Database;
  dataFolder: string;
  projectId: string;
};

export const createAccountProtocol = ({
  database,
  dataFolder,
  projectId,
  ...parts
}: Parts): AccountProtocol => {
  const desk: Desk = {
    ...parts,
    brake: createBrake(parts.now),
    codes: createCodeStore(database, parts.now),
    sessions: createSessions({ ...parts, signer: createSigner(loadSecret(dataFolder)), projectId }),
  };
  const mail = mailCodeCalls(desk);
  const profile = profileCalls(desk);
  const calls: Record<string, Call | undefined> = {
    ...emailCalls(desk),
    ...mail,
    ...profile,
    ...phoneCalls(desk),
    ...providerCalls(desk),
    // One name on the wire for two things: a code from a mail, or changes by the person who is signed in.
    'accounts:update': body => (textOf(body, 'oobCode') ? mail : profile)['accounts:update']?.(body) ?? {},
    'accounts:signInWithCustomToken': body => {
      const uid = desk.isTest() && textOf(parseObject(textOf(body, 'token') ?? ''), 'uid');
      if (!uid) return refuse('INVALID_CUSTOM_TOKEN');
      const known = desk.accounts.get(uid);
      return {
        ...desk.sessions.open(known ?? { ...desk.sessions.newAccount(), uid }, 'custom'),
        isNewUser: !known,
      };
    },
    token: body => desk.sessions.renew(textOf(body, 'refresh_token')),
    // Asked for before a code is sent to a phone; there are no robots to keep out.
    recaptchaParams: () => ({ recaptchaSiteKey: 'local', producerProjectNumber: '1' }),
    recaptchaConfig: () => ({ recaptchaKey: 'projects/local/keys/local', recaptchaEnforcementState: [] }),
    projects: () => ({ projectId: '1', authorizedDomains: ['localhost', '127.0.0.1'] }),
  };

  const asAdministrator = administratorCalls(desk);

  const callIn = async (table: typeof calls, name: string, body: Body, deviceLanguage?: string) => {
    const run = Object.hasOwn(table, name) ? table[name] : undefined;
    return (run ?? refuse('OPERATION_NOT_ALLOWED'))(body, deviceLanguage);
  };
  const call = (name: string, body: Body) => callIn(calls, name, body);

  const identify = (authorization: string): Caller | undefined => {
    const token = authorization.replace(/^Bearer /, '');
    if (token === 'owner' && desk.isTest()) return { uid: 'owner', administrator: true };
    return desk.sessions.identify(token);
  };

  const handle: Handler = async (request, response, url) => {
    if (allowOrigin(request, response)) return;
    const text = await readBody(request, MAX_BODY);
    const name = CALL.exec(url.pathname)?.[1];
    const administratorCall = ADMINISTRATOR_CALL.exec(url.pathname);
    const isForm = request.headers['content-type']?.includes('urlencoded');
    const fail = (code: number, message: string) =>
      sendJson(response, code, { error: { code, message, errors: [{ message }] } });
    if (!name && !administratorCall) return fail(404, 'NOT_FOUND');
    if (!isCall(request) && !QUESTIONS.has(name ?? administratorCall?.[1] ?? ''))
      return fail(405, 'METHOD_NOT_ALLOWED');
    if (administratorCall && !identify(request.headers.authorization ?? '')?.administrator)
      return fail(403, 'PERMISSION_DENIED');
    if (text === undefined) return fail(413, 'REQUEST_TOO_LARGE');
    try {
      const body = isForm ? Object.fromEntries(new URLSearchParams(text)) : parseObject(text);
      const answer = name
        ? callIn(calls, name, body, request.headers['x-firebase-locale']?.toString())
        : callIn(asAdministrator, administratorCall?.[1] ?? 'create', body);
      sendJson(response, 200, await answer);
    } catch (error) {
      if (error instanceof AccountError) return fail(400, error.message);
      console.error('accounts:', error);
      fail(500, 'INTERNAL_ERROR');
    }
  };

  return { handle, call, identify, forOperations: operationAccounts(desk) };
};
