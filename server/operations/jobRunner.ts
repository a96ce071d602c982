import { JOBS } from '../../src/core/paths';
import { DAY, SECOND } from '../../src/core/time';
import { type Call, type Cloud, type Data, type Found, increment, type Transaction } from './cloud';
import type { Job, Sweep } from './jobs';
import { jobPath } from './paths';
import { changes, newRecord } from './records';

export interface Work {
  jobs: Record<string, Job>;
  sweeps: Record<string, Sweep>;
}

/** So many run side by side: a long one must not hold up the others. */
const AT_ONCE = 10;
const FIRST_WAIT = 5 * SECOND;
const LONGEST_WAIT = DAY;
/** Whoever calls at the right time may have another clock. */
const CLOCKS_DIFFER = SECOND;
/** The kind of the documents that say when a sweep comes next. */
const SWEEP = 'sweep';

/** Another has done the job, called it off or put a new one in its place. */
class Gone extends Error {}

/** Does the work that `jobs.ts` describes, with nothing but what every operation has. `call.uid` is an empty text. */
export const createJobRunner = (
  { jobs, sweeps }: Work,
  call: Call,
  report: (error: unknown, kind: string) => void = (error, kind) =>
    console.error(`The job ${kind} failed and is tried again later:`, error),
  /** For so many milliseconds a job that is due is left to others, who were told of it. */
  grace = 0,
) => {
  const { cloud } = call;
  const running = new Map<string, Promise<void>>();
  let hasSweeps = false;

  const inTime = (milliseconds: number) => new Date(call.now().getTime() + milliseconds);

  const addSweeps = () =>
    cloud.transaction(async transaction => {
      const paths = Object.keys(sweeps).map(name => ({ name, path: jobPath(`${SWEEP}-${name}`) }));
      const stored = await Promise.all(paths.map(({ path }) => transaction.get(path)));
      paths.forEach(({ name, path }, i) => {
        if (!stored[i]) transaction.set(path, newRecord({ kind: SWEEP, at: call.now(), args: { name } }));
      });
    });

  const sweep = async (found: Found, name: string) => {
    const known = Object.hasOwn(sweeps, name) ? sweeps[name] : undefined;
    await known?.run(call);
    await settle(cloud, found, transaction =>
      known
        ? transaction.update(found.path, changes({ at: inTime(known.every), tries: 0 }))
        : transaction.remove(found.path),
    );
  };

  const perform = async (found: Found) => {
    const { kind, args } = found.data as { kind: string; args: Data };
    if (kind === SWEEP) return sweep(found, String(args.name));
    const job = Object.hasOwn(jobs, kind) ? jobs[kind] : undefined;
    if (!job) throw new Error('There is no such job');
    const last = { ...call, cloud: { ...cloud, transaction: endWith(cloud, found) } };
    await job({ ...call, last }, args);
    return settle(cloud, found, transaction => transaction.remove(found.path));
  };

  const attempt = async (found: Found) => {
    try {
      await perform(found);
    } catch (error) {
      if (error instanceof Gone) return;
      report(error, String(found.data.kind));
      const wait = Math.min(FIRST_WAIT * 4 ** Number(found.data.tries ?? 0), LONGEST_WAIT);
      await settle(cloud, found, transaction =>
        transaction.update(found.path, changes({ at: inTime(wait), tries: increment(1) })),
      );
    }
  };

  /** Begins what is due, without waiting for its end. Gives the number of jobs that run now. */
  const start = async () => {
    if (!hasSweeps) await addSweeps();
    hasSweeps = true;
    const due = await cloud.query({
      from: JOBS,
      where: [['at', '<=', inTime(-grace)]],
      orderBy: [['at']],
      limit: 2 * AT_ONCE,
    });
    const waiting = due.filter(({ path }) => !running.has(path));
    for (const found of waiting.slice(0, Math.max(0, AT_ONCE - running.size))) {
      const work = attempt(found)
        .catch((error: unknown) => report(error, String(found.data.kind)))
        .finally(() => running.delete(found.path));
      running.set(found.path, work);
    }
    return running.size;
  };
  const settled = () => Promise.all(running.values());

  return {
    start,
    settled,
    /** Does one job, unless it is gone or was put off. */
    perform: async (path: string) => {
      const data = await cloud.get(path);
      if (data && Number(data.at) <= Number(inTime(CLOCKS_DIFFER))) {
        await attempt({ path, id: path.split('/').at(-1) ?? '', data });
      }
    },
    /** Ends when nothing is due any more. */
    run: async () => {
      while (await start()) await settled();
    },
  };
};

const isSame = ({ data }: Found, stored: Data | undefined) =>
  !!stored && Number(stored._createdAt) === Number(data._createdAt);

/** Writes to the job's document, if it is still the one that was begun. */
const settle = (cloud: Cloud, found: Found, write: (transaction: Transaction) => void) =>
  cloud.transaction(async transaction => {
    if (isSame(found, await transaction.get(found.path))) write(transaction);
  });

/** Transactions that remove the job together with its effect, unless they put a new one in its place. */
const endWith =
  (cloud: Cloud, found: Found): Cloud['transaction'] =>
  run =>
    cloud.transaction(async transaction => {
      if (!isSame(found, await transaction.get(found.path))) throw new Gone();
      let isReplaced = false;
      const result = await run({
        ...transaction,
        set: (path, ...rest) => {
          isReplaced ||= path === found.path;
          transaction.set(path, ...rest);
        },
      });
      if (!isReplaced) transaction.remove(found.path);
      return result;
    });
