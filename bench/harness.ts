/**
 * A bench file calls `measure` for work that can be repeated, and `report` for times that it took itself. The same
 * work takes longer on a busy machine, so each result stands beside a loop that never changes, or beside a reference
 * that ran in turns with it.
 */

/** What a result should not exceed: milliseconds on a quiet machine, or times the reference. */
export interface Bar {
  ms?: number;
  ratio?: number;
}

interface Work {
  run: () => unknown;
  /** The same job done another way; the two run in turns. */
  against?: () => unknown;
  bar?: Bar;
  /** Milliseconds of measuring for each of the two. */
  time?: number;
}

/** Exit code of a bench file that ran well but missed a bar. */
export const OVER_BAR = 3;

const ROUNDS = 25;

const getMedian = (values: number[]) => {
  const sorted = values.toSorted((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? Number.NaN;
};

/** A few milliseconds of arithmetic, texts and small objects. Changing it makes old figures worthless. */
const calibrationLoop = () => {
  let hash = 7;
  const seen = new Map<string, { at: number }>();
  for (let i = 0; i < 40_000; i++) {
    hash = (Math.imul(hash, 31) + i) | 0;
    if (i % 4 === 0) seen.set(`row ${hash % 5000}`, { at: i });
  }
  return seen.size;
};

const timeOnce = async (run: () => unknown, times: number) => {
  const start = performance.now();
  for (let i = 0; i < times; i++) {
    const result = run();
    // Waiting for what is no promise would cost more than many a job that is measured here.
    if (result instanceof Promise) await result;
  }
  return (performance.now() - start) / times;
};

const getCalibration = async () => {
  const times: number[] = [];
  for (let i = 0; i < ROUNDS; i++) times.push(await timeOnce(calibrationLoop, 1));
  return getMedian(times);
};

const formatMs = (ms: number) => `${ms < 0.1 ? ms.toPrecision(2) : ms.toFixed(ms < 10 ? 2 : 0)} ms`;

const print = (name: string, parts: (string | undefined)[], isOver: boolean) => {
  if (isOver) process.exitCode = OVER_BAR;
  console.log(`${isOver ? '!' : ' '} ${name.padEnd(58)} ${parts.filter(Boolean).join('   ')}`);
};

export const measure = async (name: string, { run, against, bar = {}, time = 500 }: Work) => {
  const jobs = against ? [run, against] : [run];
  const plans = [];
  for (const job of jobs) {
    await timeOnce(job, 1);
    const once = await timeOnce(job, 3);
    plans.push({
      job,
      times: Math.max(1, Math.round(time / ROUNDS / Math.max(once, 1e-4))),
      samples: [] as number[],
    });
  }
  const calibration = await getCalibration();
  const start = performance.now();
  // Slow jobs get fewer rounds than ROUNDS, but never fewer than five.
  for (let round = 0; round < ROUNDS && (round < 5 || performance.now() - start < time * 4); round++) {
    for (const plan of plans) plan.samples.push(await timeOnce(plan.job, plan.times));
  }
  const [ms = Number.NaN, reference] = plans.map(plan => getMedian(plan.samples));
  const ratio = reference === undefined ? undefined : ms / reference;
  print(
    name,
    [
      formatMs(ms),
      ratio === undefined ? undefined : `${ratio.toFixed(2)} x reference`,
      `${(ms / calibration).toPrecision(2)} x loop`,
      bar.ms === undefined ? undefined : `bar ${bar.ms} ms`,
      bar.ratio === undefined ? undefined : `bar ${bar.ratio} x`,
    ],
    ms > (bar.ms ?? Infinity) || (ratio ?? 0) > (bar.ratio ?? Infinity),
  );
  return { ms, ratio };
};

/** For times that the bench took itself, such as the way of a message to another client. */
export const report = async (name: string, samples: number[], bar: Pick<Bar, 'ms'> = {}) => {
  const ms = getMedian(samples);
  const slow = samples.toSorted((a, b) => a - b)[Math.floor(samples.length * 0.95)] ?? ms;
  const loop = `${(ms / (await getCalibration())).toPrecision(2)} x loop`;
  const shownBar = bar.ms === undefined ? undefined : `bar ${bar.ms} ms`;
  print(name, [formatMs(ms), `95% within ${formatMs(slow)}`, loop, shownBar], ms > (bar.ms ?? Infinity));
  return ms;
};

/** Benches in a browser take a part of the data, unless `BENCH_DATA=all` asks for everything. */
export const sized = (part: number, all: number) => (process.env.BENCH_DATA === 'all' ? all : part);

/** For what is no time: memory, sizes, counts. */
export const reportValue = (name: string, value: number, unit: string, atMost = Infinity) =>
  print(
    name,
    [`${Math.round(value * 100) / 100} ${unit}`, atMost < Infinity ? `bar ${atMost}` : undefined],
    value > atMost,
  );
