import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { afterAll, beforeAll, expect, test } from 'vitest';
import * as operations from '../server/operations/index';
import { openTestPeople } from '../server/operations/testPeople';
import { openTestProject } from '../server/production/cloud/testProject';
import { wait } from '../src/core/wait';
import { listFunctions, writeFunctions } from './functions';

const FRAMEWORK = 'node_modules/@google-cloud/functions-framework/build/src/main.js';

/** Each starts Node with all of it anew. */
const LONG = 300_000;

/** Here the functions find their packages. */
const folder = mkdtempSync('node_modules/.functions-');
const people = openTestPeople({}, 'store');
let project: Awaited<ReturnType<typeof openTestProject>>;
let framework: ChildProcess | undefined;

beforeAll(async () => {
  await writeFunctions(folder);
  project = await openTestProject(people);
  await people.join('ada');
});
afterAll(async () => {
  if (framework?.exitCode === null) {
    framework.kill();
    await once(framework, 'exit');
  }
  await project.close();
  await people.close();
  rmSync(folder, { recursive: true });
});

test('a deployment finds every function where it says that it lies', { timeout: LONG }, async () => {
  const found = listFunctions(folder);
  expect(Object.keys(found)).toEqual(
    expect.arrayContaining(['callableGrouped', 'runJob', 'runDueJobs', ...Object.keys(operations.direct)]),
  );
  const code = (await import(pathToFileURL(resolve(folder, 'index.js')).href)) as object;
  for (const { entryPoint } of Object.values(found)) {
    const place = entryPoint.split('.').reduce<unknown>((at, name) => Object(at)[name], code);
    expect([entryPoint, typeof place]).toEqual([entryPoint, 'function']);
  }
});

const findPort = async () => {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  server.close();
  await once(server, 'close');
  return port;
};

/** The official libraries take an emulator's tokens without a signature. */
const createToken = (sub: string) => {
  const seconds = Math.floor(Date.now() / 1000);
  const parts = [
    { alg: 'none', typ: 'JWT' },
    {
      ...{ sub, aud: people.settings.projectId, iat: seconds, exp: seconds + 3600 },
      iss: `https://securetoken.google.com/${people.settings.projectId}`,
      firebase: { sign_in_provider: 'password' },
    },
  ];
  return `${parts.map(part => Buffer.from(JSON.stringify(part)).toString('base64url')).join('.')}.`;
};

test('the official framework runs them, on a server of ours', { timeout: LONG }, async () => {
  const port = await findPort();
  const { projectId } = people.settings;
  let said = '';
  framework = spawn(
    process.execPath,
    [resolve(FRAMEWORK), '--source', folder, '--target', 'callableGrouped', '--port', String(port)],
    {
      env: { ...process.env, GCLOUD_PROJECT: projectId, HASH_SECRET: 'test' },
      stdio: ['ignore', 'pipe', 'pipe'],
    },
  );
  for (const stream of [framework.stdout, framework.stderr]) {
    stream?.on('data', (chunk: Buffer) => {
      said += chunk.toString();
    });
  }
  const call = async (data: object, token?: string) => {
    const answer = await fetch(`http://127.0.0.1:${port}/`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) },
      body: JSON.stringify({ data }),
    });
    return (await answer.json()) as { result?: unknown; error?: { status: string } };
  };
  const create = { _groupedType: 'CAMPAIGN_CREATE', campaign: { name: 'Attic' } };
  const isUp = () =>
    call(create).then(
      () => true,
      () => false,
    );
  while (!(await isUp())) {
    if (framework.exitCode !== null) throw new Error(said);
    await wait(100);
  }
  expect((await call(create)).error?.status).toBe('UNAUTHENTICATED');
  expect([await call(create, createToken('ada')), said]).toMatchObject([{ result: {} }, expect.any(String)]);
  const [campaign] = await people.cloud.query({ from: 'campaigns', where: [['name', '==', 'Attic']] });
  expect(campaign?.data).toMatchObject({ owner: 'ada', membersArray: ['ada'] });
});
