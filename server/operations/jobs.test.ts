import { afterEach, expect, test } from 'vitest';
import { openHostData } from '../hostData';
import { openTestServer } from '../testServer';
import type { Call, Cloud, Data } from './cloud';
import { createJobRunner } from './jobRunner';
import { addJob, type Job, type Sweep } from './jobs';
import { jobPath } from './paths';
import { newRecord } from './records';
import { openTestPeople } from './testPeople';

const MINUTE = 60_000;
const ends: (() => unknown)[] = [];
afterEach(async () => {
  for (const end of ends.splice(0)) await end();
});

const plan = (cloud: Cloud, kind: string, at: number, more: { id?: string; args?: Data } = {}) =>
  cloud.transaction(async transaction =>
    addJob({ id: () => `job${Math.random()}` }, transaction, {
      kind: kind as never,
      at: new Date(at),
      ...more,
    }),
  );

const open = (jobs: Record<string, Job>, sweeps: Record<string, Sweep> = {}) => {
  const people = openTestPeople({ jobs, sweeps });
  ends.push(people.close);
  const { cloud, clock } = people;
  return {
    ...people,
    plan: (kind: string, minutes = 0, more = {}) => plan(cloud, kind, clock.now() + minutes * MINUTE, more),
    kinds: async () => (await cloud.query({ from: 'jobs' })).map(({ data }) => data.kind),
    counted: async () => (await cloud.get('things/counter'))?.count ?? 0,
  };
};

const count: Job = ({ last }, { by = 1 }) =>
  last.cloud.transaction(async transaction => {
    const before = Number((await transaction.get('things/counter'))?.count ?? 0);
    transaction.set('things/counter', newRecord({ count: before + Number(by) }));
  });

test('a job is done when its time has come, and once, whoever else does it too', async () => {
  const { cloud, clock, plan, runJobs, kinds, counted } = open({ count });
  await plan('count', 5, { args: { by: 2 } });
  await runJobs(4 * MINUTE);
  expect(await counted()).toBe(0);

  clock.now = () => Date.now() + 10 * MINUTE;
  const call: Call = { cloud, uid: '', now: () => new Date(clock.now()), id: String, isDev: true };
  const other = createJobRunner({ jobs: { count }, sweeps: {} }, call);
  await Promise.all([runJobs(), other.run(), other.run()]);
  expect([await counted(), await kinds()]).toEqual([2, []]);
});

test('jobs that fail, or that this server does not know, hold up no other and are tried again', async () => {
  let isBroken = true;
  const fragile: Job = async call => {
    if (isBroken) throw new Error('broken');
    await count(call, {});
  };
  const { plan, runJobs, kinds, counted } = open({ fragile, count });
  for (let i = 0; i < 30; i++) await plan('fragile', -2);
  await plan('unknown', -2);
  await plan('count', -1, { args: { by: 100 } });
  await expect(runJobs()).rejects.toThrow('broken');
  expect(await counted()).toBe(100);
  // Not at once again.
  await runJobs();
  isBroken = false;
  await expect(runJobs(MINUTE)).rejects.toThrow('no such job');
  expect([await counted(), await kinds()]).toEqual([130, ['unknown']]);
});

test('a job can be moved, called off, and be followed by the next under its own id', async () => {
  const step: Job = async ({ last }, { left }) => {
    await last.cloud.transaction(async transaction => {
      const before = Number((await transaction.get('things/counter'))?.count ?? 0);
      transaction.set('things/counter', newRecord({ count: before + 1 }));
      const next = { kind: 'step' as never, at: last.now(), args: { left: Number(left) - 1 }, id: 'steps' };
      if (Number(left)) addJob(last, transaction, next);
    });
  };
  const { cloud, plan, runJobs, kinds, counted } = open({ step, count });
  await plan('step', 0, { id: 'steps', args: { left: 2 } });
  await plan('count', 0, { id: 'moved', args: { by: 10 } });
  await plan('count', 9, { id: 'moved', args: { by: 100 } });
  await plan('count', 0, { id: 'off' });
  await cloud.transaction(async ({ remove }) => remove(jobPath('off')));
  await runJobs();
  expect(await counted()).toBe(3);
  await runJobs(9 * MINUTE);
  expect([await counted(), await kinds()]).toEqual([103, []]);
});

test('a sweep runs at the first start, after each pause, and again after a failure', async () => {
  let runs = 0;
  const tidy: Sweep = {
    every: 10 * MINUTE,
    run: async () => {
      runs += 1;
      if (runs === 2) throw new Error('broken');
    },
  };
  const { runJobs } = open({}, { tidy });
  await runJobs();
  await runJobs(9 * MINUTE);
  expect(runs).toBe(1);
  await expect(runJobs(MINUTE)).rejects.toThrow('broken');
  await runJobs(MINUTE);
  expect(runs).toBe(3);
});

test('a server does its jobs by itself, those from before its start too', async () => {
  const server = await openTestServer({ work: { jobs: { count }, sweeps: {} } });
  ends.push(server.close);
  const host = openHostData(server.dataFolder);
  ends.push(host.close);
  await plan(host.cloud, 'count', Date.now() + 1000);
  await server.restart();
  await expect.poll(() => host.cloud.get('things/counter')).toMatchObject({ count: 1 });
  expect(await host.cloud.query({ from: 'jobs' })).toEqual([]);
});
