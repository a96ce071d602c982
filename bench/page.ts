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

interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  /** Microseconds of processor time. */
  tdur?: number;
  args: { name?: string };
}

export const createMeter = async (page: Page) => {
  const browser = await page.context().newCDPSession(page);
  await browser.send('Performance.enable', { timeDomain: 'threadTicks' });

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

  /** The script between a press and `end`, without that of the tool that presses. */
  const measurePress = async (name: string | RegExp, end: () => Promise<unknown> = rest) => {
    const box = await page.getByRole('button', { name }).first().boundingBox();
    if (!box) throw new Error(`No button ${name}`);
    await page.mouse.move(box.x + box.width / 2, box.y + box.height / 2);
    // An open layer follows its button in each frame, and never rests.
    await pause();
    await pause();
    const before = await readScriptMs();
    await page.mouse.down();
    await page.mouse.up();
    await end();
    return (await readScriptMs()) - before;
  };

  /** The tasks of the page's main thread while something is done, in milliseconds. */
  const measureTasks = async (work: () => Promise<unknown>) => {
    const events: TraceEvent[] = [];
    browser.on('Tracing.dataCollected', ({ value }) => events.push(...(value as unknown as TraceEvent[])));
    const categories = 'toplevel,disabled-by-default-devtools.timeline';
    await browser.send('Tracing.start', { transferMode: 'ReportEvents', categories });
    await work();
    const isComplete = new Promise(resolve => browser.once('Tracing.tracingComplete', resolve));
    await browser.send('Tracing.end');
    await isComplete;
    const toThread = ({ pid, tid }: TraceEvent) => `${pid}/${tid}`;
    const isMain = ({ name, args }: TraceEvent) => name === 'thread_name' && args.name === 'CrRendererMain';
    const main = new Set(events.filter(isMain).map(toThread));
    return events
      .filter(event => event.name === 'RunTask' && main.has(toThread(event)))
      .map(({ tdur = 0 }) => tdur / 1000);
  };

  /** Ends with the frame in which one of the elements has the text. */
  const waitForText = (selector: string, text: string) =>
    page.evaluate(
      `new Promise(resolve => {
        const look = () =>
          Array.from(document.querySelectorAll(${JSON.stringify(selector)})).some(element =>
            element.textContent.includes(${JSON.stringify(text)}),
          )
            ? resolve()
            : requestAnimationFrame(look);
        look();
      })`,
    );

  return { waitForText, readScriptMs, rest, measurePress, measureTasks };
};
