import type { Page } from 'playwright-core';

/**
 * What a page costs, by the processor time of its main thread: on a machine with other work it waits longer, but works
 * no more.
 */

/** Whoever measures waits this long for work that a step may still cause. */
const PAUSE = 300;
const IDLE_PATIENCE = 1000;
/** A page with live data never rests wholly. */
const REST_MS = 10;

/** A middling phone with a weak network, against a developer's machine. */
const PHONE = { slowness: 4, latency: 150, bytesPerSecond: 1_600_000 / 8 };

/** Gives a page the processor and the network of a phone. */
export const slowDown = async (page: Page) => {
  const browser = await page.context().newCDPSession(page);
  await browser.send('Emulation.setCPUThrottlingRate', { rate: PHONE.slowness });
  await browser.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: PHONE.latency,
    downloadThroughput: PHONE.bytesPerSecond,
    uploadThroughput: PHONE.bytesPerSecond,
  });
};

interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  /** Microseconds of its thread's processor time: when it began, and how long it was. */
  tts?: number;
  tdur?: number;
  args: { name?: string; data?: { message?: string } };
}

/** Where script begins to run; each may hold others. */
const SCRIPT = new Set(['EventDispatch', 'FunctionCall', 'RunMicrotasks', 'EvaluateScript']);

const getScriptMs = (events: TraceEvent[], until: number) => {
  let end = 0;
  let sum = 0;
  for (const { tts = 0, tdur = 0 } of events
    .filter(({ name }) => SCRIPT.has(name))
    .toSorted((a, b) => (a.tts ?? 0) - (b.tts ?? 0))) {
    const start = Math.max(tts, end);
    end = Math.max(end, Math.min(tts + tdur, until));
    sum += Math.max(0, end - start);
  }
  return sum / 1000;
};

/** Runs in the page: notes the moment at which an element with the text is drawn with nothing over it. */
const noteWhenSeen = ([selector, text]: readonly [string, string]) => {
  const isSeen = (element: Element) => {
    if (!element.textContent?.includes(text)) return false;
    const { left, top, width, height } = element.getBoundingClientRect();
    const front = document.elementFromPoint(left + width / 2, top + height / 2);
    return !!front && (element.contains(front) || front.contains(element));
  };
  const seen = new Promise<void>(resolve => {
    let isOver = false;
    const look = () => {
      if (isOver || !Array.from(document.querySelectorAll(selector)).some(isSeen)) return;
      isOver = true;
      observer.disconnect();
      console.timeStamp('seen');
      resolve();
    };
    const observer = new MutationObserver(look);
    observer.observe(document.body, { subtree: true, childList: true, characterData: true });
    // What is drawn below the window's edge is scrolled to without another change.
    const lookAgain = () => {
      look();
      if (!isOver) requestAnimationFrame(lookAgain);
    };
    lookAgain();
  });
  Object.assign(globalThis, { seen });
};

/** Runs in the page before all else. */
const noteWhenDrawn = ([selector, text]: readonly [string, string]) => {
  console.timeStamp('loading');
  const look = () => {
    const found = Array.from(document.querySelectorAll(selector));
    if (!found.some(element => element.textContent?.includes(text))) return void requestAnimationFrame(look);
    console.timeStamp('drawn');
    Object.assign(globalThis, { drawnAt: performance.now() });
  };
  look();
};

const isMark =
  (mark: string) =>
  ({ name, args }: TraceEvent) =>
    name === 'TimeStamp' && args.data?.message === mark;

export const createMeter = async (page: Page) => {
  const browser = await page.context().newCDPSession(page);
  await browser.send('Performance.enable', { timeDomain: 'threadTicks' });
  await browser.send('Page.enable');

  /** All script that the page has run, in milliseconds. */
  const readScriptMs = async () => {
    const { metrics } = await browser.send('Performance.getMetrics');
    return 1000 * (metrics.find(({ name }) => name === 'ScriptDuration')?.value ?? Number.NaN);
  };

  /** Ends when the page has had time for more than it had to do; on a busy machine it may never be called idle. */
  const pause = async () => {
    await page.waitForTimeout(PAUSE);
    await page.evaluate(
      `new Promise(resolve => requestIdleCallback(() => resolve(), { timeout: ${IDLE_PATIENCE} }))`,
    );
  };

  /** Ends when the page found next to nothing to do in so many pauses. */
  const rest = async (pauses = 3) => {
    for (let quiet = 0; quiet < pauses; ) {
      const before = await readScriptMs();
      await pause();
      quiet = (await readScriptMs()) - before < REST_MS ? quiet + 1 : 0;
    }
    return readScriptMs();
  };

  /** What an earlier step has left would else be cleared away in the middle of the next. */
  const clean = () => browser.send('HeapProfiler.collectGarbage');

  const point = async (name: string | RegExp) => {
    const box = await page.getByRole('button', { name }).first().boundingBox();
    if (!box) throw new Error(`No button ${name}`);
    await page.mouse.move(box.x + box.width / 2, box.y + box.height / 2);
    // An open layer follows its button in each frame, and never rests.
    await pause();
    await pause();
  };
  const click = async () => {
    await page.mouse.down();
    await page.mouse.up();
  };

  /** The script between a press and the page's next rest, without that of the tool that presses. */
  const measurePress = async (name: string | RegExp) => {
    await point(name);
    const before = await readScriptMs();
    await click();
    return (await rest()) - before;
  };

  /** What the page's main thread does meanwhile. */
  const trace = async (work: () => Promise<unknown>) => {
    const events: TraceEvent[] = [];
    const take = ({ value }: { value: object[] }) => void events.push(...(value as TraceEvent[]));
    browser.on('Tracing.dataCollected', take);
    const categories = 'toplevel,devtools.timeline,disabled-by-default-devtools.timeline';
    await browser.send('Tracing.start', { transferMode: 'ReportEvents', categories });
    await work();
    const isComplete = new Promise(resolve => browser.once('Tracing.tracingComplete', resolve));
    await browser.send('Tracing.end');
    await isComplete;
    browser.off('Tracing.dataCollected', take);
    const toThread = ({ pid, tid }: TraceEvent) => `${pid}/${tid}`;
    const isMain = ({ name, args }: TraceEvent) => name === 'thread_name' && args.name === 'CrRendererMain';
    const main = new Set(events.filter(isMain).map(toThread));
    return events.filter(event => main.has(toThread(event)));
  };

  /** The tasks of the page's main thread while something is done, in milliseconds. */
  const measureTasks = async (work: () => Promise<unknown>) =>
    (await trace(work)).filter(({ name }) => name === 'RunTask').map(({ tdur = 0 }) => tdur / 1000);

  /** The script from an input of the user's until an element with the text is seen. */
  const measureUntilSeen = async (input: () => Promise<unknown>, selector: string, text: string) => {
    await page.evaluate(noteWhenSeen, [selector, text] as const);
    const events = await trace(async () => {
      await input();
      await page.evaluate('seen');
    });
    const { tts = Number.NaN } = events.find(isMark('seen')) ?? {};
    return getScriptMs(events, tts);
  };

  /** From a reload until an element with the text is drawn: the time that the user waits, and the main thread's work in it. */
  const measureReload = async (selector: string, text: string) => {
    const script = await browser.send('Page.addScriptToEvaluateOnNewDocument', {
      source: `(${noteWhenDrawn.toString()})(${JSON.stringify([selector, text])})`,
    });
    const reload = async () => {
      await page.reload({ waitUntil: 'commit' });
      await page.waitForFunction('globalThis.drawnAt');
      return Number(await page.evaluate('drawnAt'));
    };
    const time = await reload();
    await rest();
    // The trace itself takes time.
    const events = await trace(reload);
    await browser.send('Page.removeScriptToEvaluateOnNewDocument', script);
    await rest();
    const { tts = Number.NaN, tid } = events.find(isMark('drawn')) ?? {};
    const start = events.find(isMark('loading'))?.tts ?? Number.NaN;
    const tasks = events.filter(event => event.name === 'RunTask' && event.tid === tid);
    const works = tasks.map(({ tts: at = 0, tdur = 0 }) => Math.min(at + tdur, tts) - Math.max(at, start));
    return { time, work: works.reduce((sum, work) => sum + Math.max(0, work), 0) / 1000 };
  };

  return {
    point,
    click,
    rest,
    clean,
    readScriptMs,
    measurePress,
    measureTasks,
    measureUntilSeen,
    measureReload,
  };
};
