import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { callableCampaignDelete, callableSendMessage, callableUserDeleteAccount } from '../callables';
import { HOUR } from '../time';
import { setCloud } from '.';
import { cloudCallableWithRetry } from './callable';
import { type Cloud, createCloud } from './createCloud';
import type { FetchValues } from './remoteConfig';
import { getLocalServerSettings } from './settings';

type Answer = { result: unknown } | { error: { status: string; message: string } };

const calls: { name?: string; data: unknown }[] = [];
/** The next answers, the last of which stays. */
let answers: Answer[] = [];

const server = createServer((request, response) => {
  const chunks: Buffer[] = [];
  request.on('data', (chunk: Buffer) => chunks.push(chunk));
  request.on('end', () => {
    const { data } = JSON.parse(Buffer.concat(chunks).toString()) as { data: unknown };
    calls.push({ name: request.url?.split('/').at(-1), data });
    const answer = answers.length > 1 ? answers.shift() : answers[0];
    response.writeHead(answer && 'error' in answer ? 400 : 200, { 'Content-Type': 'application/json' });
    response.end(JSON.stringify(answer));
  });
});

let cloud: Cloud;
beforeAll(async () => {
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve));
  const { port } = server.address() as AddressInfo;
  const ports = { documents: 1, accounts: 1, functions: port, realtime: 1, files: 1 };
  cloud = createCloud(
    getLocalServerSettings({ projectId: 'demo', ports, remoteConfig: {} }, '127.0.0.1'),
    'calls',
  );
  setCloud(cloud);
});
afterAll(async () => {
  await cloud.close();
  server.close();
});
beforeEach(() => {
  calls.length = 0;
});

const refuse = (status: string, message: string): Answer => ({ error: { status, message } });

it('sends a grouped call with its own type, a direct one as it is', async () => {
  answers = [{ result: 'done' }];
  expect(await callableCampaignDelete({ campaignId: 'c1', ...{ _groupedType: 'USER_DELETE_ACCOUNT' } })).toBe(
    'done',
  );
  const message = { campaignId: 'c1', messageId: 'm1', message: { text: 'hi' } };
  await callableSendMessage(message);
  await callableUserDeleteAccount();
  expect(calls).toEqual([
    { name: 'callableGrouped', data: { campaignId: 'c1', _groupedType: 'CAMPAIGN_DELETE' } },
    { name: 'sendMessage', data: message },
    { name: 'callableGrouped', data: { _groupedType: 'USER_DELETE_ACCOUNT' } },
  ]);
});

it("gives a refusal in the server's own words", async () => {
  answers = [refuse('FAILED_PRECONDITION', 'zund/usernameTaken')];
  await expect(callableCampaignDelete({ campaignId: 'c1' })).rejects.toMatchObject({
    code: 'failed-precondition',
    message: 'zund/usernameTaken',
  });
  answers = [refuse('INVALID_ARGUMENT', 'Item [2] has no name')];
  await expect(callableCampaignDelete({ campaignId: 'c1' })).rejects.toMatchObject({
    code: 'invalid-argument',
    message: 'Item [2] has no name',
  });
});

it('tries four times at most, also what the server has refused', async () => {
  const call = cloudCallableWithRetry<void, string>('operation', undefined, 1);
  const failure = refuse('UNKNOWN', 'no');
  answers = [failure, failure, { result: 'third' }];
  expect(await call()).toBe('third');
  expect(calls).toHaveLength(3);

  calls.length = 0;
  const refusal = refuse('FAILED_PRECONDITION', 'zund/emailNotVerified');
  answers = [refusal, refusal, refusal, refuse('UNKNOWN', 'last')];
  await expect(call()).rejects.toMatchObject({ code: 'unknown', message: 'last' });
  expect(calls).toHaveLength(4);
});

it('gives phones the remote configuration, and asks for it again when it has grown old', async () => {
  // By its whole name, else the browser's twin is found.
  const phone = './remoteValues.ts';
  const { fetchValues } = (await import(phone)) as { fetchValues: FetchValues };
  const seen: unknown[] = [];
  const start = (expiry: number) =>
    fetchValues(
      { app: cloud.auth().app, functions: cloud.functions() },
      ({ VERSION_MIN }) => seen.push(VERSION_MIN),
      { expiry, timeout: 5000 },
    );
  answers = [{ result: { VERSION_MIN: '1.0.0' } }, { result: { VERSION_MIN: '2.0.0' } }];
  await start(HOUR);
  await start(HOUR);
  await start(0);
  expect(seen).toEqual(['1.0.0', '1.0.0', '1.0.0', '2.0.0']);
  expect(calls.map(({ name }) => name)).toEqual(['readSettings', 'readSettings']);
  answers = [refuse('UNAVAILABLE', 'away')];
  await expect(start(0)).rejects.toThrow('away');
  expect(seen.at(-1)).toBe('2.0.0');
});
