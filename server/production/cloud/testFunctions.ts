/*
 * Lets a test server answer in place of the platform's HTTPS functions and task queue. One handler
 * picks a function by the end of the URL, turns the caller's token into one that the official
 * wrapper takes, and hands over Node's request and response with the few extra members needed. The
 * other reads posted tasks and holds each in a timer until its scheduled time. Stopping drops the
 * timers and waits for the work that has begun.
 */
import type { HttpsFunction } from 'firebase-functions/v2/https';
import { allowOrigin, type Handler, isObject, parseObject, readBody, sendJson } from '../../protocols/http';
import type { Caller } from '../../rules/guard';

const MAX_BODY = 10 * 1024 * 1024;
const encode = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url');

/** The official wrapper takes any unsigned token of an emulator, and none of ours: so the signature is checked here. */
const withoutSignature = (authorization: string, identify: (token: string) => Caller | undefined) => {
  // The whole header goes in, and its middle part is kept: "Bearer h.p.s" becomes "Bearer", a new
  // header, "p" and an empty signature.
  const caller = identify(authorization);
  const claims = authorization.split('.')[1];
  return caller && !caller.stranger
    ? `Bearer ${encode({ alg: 'none', typ: 'JWT' })}.${claims}.`
    : 'Bearer invalid';
};

type Deployed = Parameters<HttpsFunction>;

/** Calls deployed functions as the official framework does, as far as their wrapper looks. */
export const serveFunctions =
  (functions: Record<string, unknown>, identify: (token: string) => Caller | undefined): Handler =>
  async (request, response, url) => {
    if (allowOrigin(request, response)) return;
    // Only the last segment counts: "/project/region/send" runs the function named "send".
    const run = functions[url.pathname.split('/').at(-1) ?? ''] as HttpsFunction | undefined;
    const body = parseObject((await readBody(request, MAX_BODY)) ?? '');
    if (!run) return sendJson(response, 404, { error: { status: 'NOT_FOUND', message: 'Not found' } });
    const { authorization } = request.headers;
    if (authorization) request.headers.authorization = withoutSignature(authorization, identify);
    const header = (name: string) => request.headers[name.toLowerCase()];
    // This is the response itself, not a copy; `status` returns it too, so that
    // `status(400).send(...)` can be chained.
    const answer = Object.assign(response, {
      status: (code: number) => Object.assign(answer, { statusCode: code }),
      send: (sent: unknown) => answer.setHeader('Content-Type', 'application/json').end(JSON.stringify(sent)),
    });
    await run(
      Object.assign(request, { body, header }) as unknown as Deployed[0],
      answer as unknown as Deployed[1],
    );
  };

/** The platform's task queue: gives each task to `run` when its time has come. */
export const createTestTasks = (run: (data: unknown) => Promise<unknown>) => {
  const waiting = new Set<NodeJS.Timeout>();
  const running = new Set<Promise<unknown>>();
  let isOpen = true;
  const begin = (data: unknown) => {
    const work = run(data).finally(() => running.delete(work));
    running.add(work);
  };
  const handle: Handler = async (request, response) => {
    const { task } = parseObject((await readBody(request, MAX_BODY)) ?? '');
    const { httpRequest, scheduleTime } = isObject(task) ? task : {};
    const { body } = httpRequest as { body: string };
    const { data } = parseObject(Buffer.from(body, 'base64').toString());
    // A time already past gives a negative delay, which Node treats as the shortest one. After
    // `stop` a task is still answered, but not planned.
    if (isOpen) waiting.add(setTimeout(begin, Date.parse(String(scheduleTime)) - Date.now(), data));
    sendJson(response, 200, {});
  };
  return {
    handle,
    stop: async () => {
      // Closing comes first, because work that is still running may send new tasks while `stop`
      // waits for it.
      isOpen = false;
      for (const timer of waiting) clearTimeout(timer);
      await Promise.all(running);
    },
  };
};
