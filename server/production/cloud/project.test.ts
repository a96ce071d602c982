import type { FirebaseApp } from 'firebase/app';
import { deleteApp } from 'firebase/app';
import { signInWithCustomToken } from 'firebase/auth';
import { getDatabase, goOffline } from 'firebase/database';
import { type Functions, httpsCallable } from 'firebase/functions';
import { type App, deleteApp as closeProject, getApps } from 'firebase-admin/app';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { MINUTE } from '../../../src/core/time';
import { runAdmin } from '../../admin/run';
import type { Data } from '../../operations/cloud';
import * as operations from '../../operations/index';
import { addJob } from '../../operations/jobs';
import { changes } from '../../operations/records';
import { openTestPeople } from '../../operations/testPeople';
import { openClient } from '../../testServer';
import { setUpProject } from './setUp';
import { createTestTasks, serveFunctions } from './testFunctions';
import { openTestProject } from './testProject';

/** The deployed functions themselves, with the official client before them and a project of our own behind. */

const PEOPLE = Array.from({ length: 10 }, (_, i) => `person${i}`);

const people = openTestPeople({}, 'store');
const { cloud, signIn, settings } = people;
const clients: FirebaseApp[] = [];
let project: Awaited<ReturnType<typeof openTestProject>>;
let deployed: typeof import('./index');
const tasks = createTestTasks(async data => deployed.runJob.run({ data } as never));

beforeAll(async () => {
  vi.stubEnv('GCLOUD_PROJECT', settings.projectId);
  vi.stubEnv('HASH_SECRET', 'test');
  deployed = await import('./index');
  project = await openTestProject(people, {
    functions: serveFunctions(deployed, signIn.identify),
    tasks: tasks.handle,
  });
  await people.join(...PEOPLE);
});
afterAll(async () => {
  for (const client of clients) {
    goOffline(getDatabase(client));
    await deleteApp(client);
  }
  await tasks.stop();
  await project.close();
  for (const app of getApps()) await closeProject(app);
  vi.unstubAllEnvs();
  await people.close();
});

const join = async (uid: string) => {
  const client = openClient(project.ports, settings.projectId);
  clients.push(client.app);
  await signInWithCustomToken(client.auth, JSON.stringify({ uid }));
  return client.functions;
};
const call = async (functions: Functions, name: string, args: Data) =>
  (await httpsCallable(functions, name)(args)).data;
const callGrouped = (functions: Functions, _groupedType: string, args: Data = {}) =>
  call(functions, 'callableGrouped', { ...args, _groupedType });

const getCampaign = async (name: string) =>
  (await cloud.query({ from: 'campaigns', where: [['name', '==', name]] }))[0]?.id ?? '';

test('every operation with a name of its own is deployed', () => {
  expect(Object.keys(deployed)).toEqual(
    expect.arrayContaining(['callableGrouped', ...Object.keys(operations.direct)]),
  );
  expect(Object.keys(deployed.follow)).toHaveLength(Object.keys(operations.followUps).length);
});

test('ten people write five messages each at once, and all are stored and numbered without a gap', async () => {
  await people.run('person0', 'CAMPAIGN_CREATE', { campaign: { name: 'Crowd' } });
  const campaignId = await getCampaign('Crowd');
  await cloud.transaction(async ({ update }) =>
    update(`campaigns/${campaignId}`, {
      membersArray: PEOPLE,
      ...Object.fromEntries(PEOPLE.slice(1).map(uid => [`members.${uid}`, { role: 'player' }])),
    }),
  );
  const crowd = await Promise.all(PEOPLE.map(join));
  const sent = crowd.flatMap((functions, person) =>
    Array.from({ length: 5 }, (_, i) =>
      call(functions, 'sendMessage', {
        campaignId,
        messageId: `m${person}x${i}`,
        message: { text: `${person} says ${i}` },
      }),
    ),
  );
  await Promise.all(sent);
  const stored = await cloud.query({ from: `campaigns/${campaignId}/messages`, orderBy: [['seq']] });
  expect(stored.map(({ data }) => data.seq)).toEqual(stored.map((_, i) => i + 1));
  const texts = new Set(stored.flatMap(({ data }) => (data.text ? [data.text] : [])));
  expect(texts.size).toBe(50);
});

test('results and refusals reach the app as an operation gives them', async () => {
  const anna = await join('person1');
  const found = await callGrouped(anna, 'LFP_SEARCH');
  expect(found).toEqual([]);
  expect(await callGrouped(anna, 'USER_SET_BADGE_COUNT', { badgeCount: 0 })).toBeNull();
  await expect(callGrouped(anna, 'CAMPAIGN_DELETE', { campaignId: 'none' })).rejects.toMatchObject({
    message: expect.stringContaining('zund/'),
  });
  await expect(callGrouped(anna, 'constructor')).rejects.toMatchObject({ code: 'functions/not-found' });
  const stranger = openClient(project.ports, settings.projectId);
  clients.push(stranger.app);
  await expect(callGrouped(stranger.functions, 'LFP_SEARCH')).rejects.toMatchObject({
    code: 'functions/unauthenticated',
  });
});

test('work for later comes through the task queue when it is due', async () => {
  people.signUp('newcomer');
  const newcomer = await join('newcomer');
  await callGrouped(newcomer, 'USER_INITIAL_SETUP', {
    ...{ name: 'Nora', username: 'nora', terms: true, version: '1.0.0', locale: 'en' },
  });
  // Each message of the tutorial plans the next one.
  await expect
    .poll(async () => (await cloud.query({ from: 'campaigns/tutorial-newcomer/messages' })).length)
    .toBeGreaterThan(1);
});

test('what is due and was lost on the way is done by the schedule, a little later', async () => {
  const plan = (id: string, age: number) =>
    cloud.transaction(async transaction =>
      addJob({ id: () => id }, transaction, {
        kind: 'removePicture',
        at: new Date(Date.now() - age),
        args: { path: 'a/b' },
      }),
    );
  await plan('lost', MINUTE);
  await plan('told', 0);
  await deployed.runDueJobs.run({} as never);
  expect(await cloud.get('jobs/lost')).toBeUndefined();
  expect(await cloud.get('jobs/told')).toBeDefined();
});

test('a sheet that a client has written is settled after it, once, and never over what came later', async () => {
  await people.run('person1', 'CAMPAIGN_CREATE', { campaign: { name: 'Sheets' } });
  const campaignId = await getCampaign('Sheets');
  const sheetTemplate = ['a', 'sum'].map(id => ({ id, type: 'number', label: id }));
  await people.run('person1', 'SHEET_TEMPLATE_UPDATE', { campaignId, sheetTemplate });
  await people.run('person1', 'CHARACTER_CREATE', { campaignId, character: { name: 'Mira', color: 1 } });
  const path = (await cloud.query({ from: `campaigns/${campaignId}/characters` }))[0]?.path ?? '';

  const write = async (id: string, sheet: Data) => {
    const before = await cloud.get(path);
    await cloud.transaction(async ({ update }) =>
      update(path, changes({ ...sheet, _changeUserId: 'person1' })),
    );
    const after = await cloud.get(path);
    const data = { before: { data: () => before }, after: { data: () => after } };
    return () =>
      deployed.follow.campaignsCharacters?.run({
        id,
        document: path,
        authType: 'unknown',
        data,
      } as never);
  };
  const getState = async () => ({
    sum: ((await cloud.get(path))?.sheet as Record<string, Data> | undefined)?.sum?.value,
    log: (await cloud.query({ from: `${path}/changes` })).length,
  });

  const tell = await write('first-1', {
    'sheet.a': { value: 2 },
    'sheet.sum': { formula: ':a: * 2', value: 0 },
  });
  await tell();
  await tell();
  expect(await getState()).toEqual({ sum: 4, log: 1 });

  const tellLate = await write('second-2', { 'sheet.a': { value: 5 } });
  const tellLast = await write('third-3', { 'sheet.a': { value: 7 } });
  await tellLate();
  expect(await getState()).toEqual({ sum: 4, log: 2 });
  await tellLast();
  expect(await getState()).toEqual({ sum: 14, log: 3 });

  // What no client may store goes, and the formulas still follow the rest.
  const tellWrong = await write('fourth-4', { 'sheet.a': { value: 9 }, 'sheet.b': 'no entry' });
  await tellWrong();
  expect(await getState()).toEqual({ sum: 18, log: 4 });
});

test('the host moderates a project with the same commands, and sets it up once', async () => {
  const admin = async (...args: string[]) =>
    (await runAdmin([...args, '--project', settings.projectId])).join('\n');
  expect(await admin('accounts')).toMatch(/person2@example\.org +person2/);
  expect(await admin('ban', 'person2@example.org')).toContain('--yes');
  await admin('ban', 'person2', '--yes');
  expect(await cloud.get('bans/person2')).toBeDefined();
  await admin('unban', 'person2', '--yes');
  await expect(admin('ban', 'nobody')).rejects.toThrow('Nobody has');
  await expect(admin('reset', '--yes')).rejects.toThrow('no command "reset" for a project');

  const getAccessToken = async () => ({ access_token: 'secret', expires_in: 3600 });
  const options = { projectId: 'p', storageBucket: 'b', credential: { getAccessToken } };
  const app = { options } as unknown as App;
  const ask = vi.fn<typeof fetch>(async () => new Response('{}'));
  vi.stubGlobal('fetch', ask);
  expect((await setUpProject({ app, cloud: project.cloud })).join()).toContain('by the server alone');
  expect(ask.mock.calls.map(([address, { method, body } = {}]) => [address, method, body])).toEqual([
    [
      expect.stringMatching(/projects\/p\/config\?updateMask=client\.permissions\.disabledUserDeletion$/),
      'PATCH',
      '{"client":{"permissions":{"disabledUserDeletion":true}}}',
    ],
    [expect.any(String), 'PATCH', '{"emailPrivacyConfig":{"enableImprovedEmailPrivacy":false}}'],
    [expect.stringContaining('/b/b?'), 'PATCH', expect.stringContaining('"origin":["*"],"method":["GET"]')],
  ]);
  ask.mockImplementation(async () => new Response('not allowed', { status: 403 }));
  expect((await setUpProject({ app, cloud: project.cloud })).join()).toContain('take away "Enable delete"');
  vi.unstubAllGlobals();
  expect(people.files.find('tutorial/rick.png')).toMatchObject({ contentType: 'image/png' });
});
