import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, type BrowserContextOptions, chromium } from 'playwright-core';
import { findChromium } from '../../scripts/machine.mjs';
import type { Ports, RunningServer, TestSwitches } from '../../server/options';
import { createCable } from './cable';
import { startServer } from './server.mjs';
import { createUser, type User } from './user';

export const PHONE = { width: 390, height: 844 };
export const DESKTOP = { width: 1280, height: 800 };

const FREE_PORTS: Ports = { documents: 0, accounts: 0, functions: 0, realtime: 0, files: 0, page: 0 };

/** A server with a data folder of its own, and the people who use it. */
export interface World {
  /** The web app's address. */
  url: string;
  dataFolder: string;
  server: RunningServer;
  /** A new person with an empty profile. `onDisk` is for pages that write thousands of rows. */
  join(name: string, options?: JoinOptions): Promise<User>;
  /** What everybody's pages show, in words. */
  describe(): Promise<string>;
  /** Stops the server and starts it again on the same ports and data, as after a crash. */
  restart(): Promise<void>;
  close(): Promise<void>;
}

interface JoinOptions extends BrowserContextOptions {
  onDisk?: boolean;
}

interface WorldOptions {
  /** Names the pictures. */
  journey: string;
  /** The built web app: `inject('pageFolder')` in a journey. */
  pageFolder: string;
  test?: Partial<TestSwitches>;
}

export const openWorld = async ({ journey, pageFolder, test }: WorldOptions): Promise<World> => {
  const folder = mkdtempSync(join(tmpdir(), 'zund-world-'));
  const dataFolder = join(folder, 'data');
  const executablePath = findChromium();
  const start = (ports: Ports) => startServer({ dataFolder, pageFolder, ports, env: 'dev', test });
  const users: User[] = [];
  let browser: Promise<Browser> | undefined;
  let server = await start(FREE_PORTS);
  const url = `http://localhost:${server.ports.page}`;

  const joinWorld = async (name: string, { onDisk, ...given }: JoinOptions = {}) => {
    const cable = await createCable();
    // Chromium passes by any proxy for this machine's own addresses, unless told otherwise.
    const proxy = { server: cable.address, bypass: '<-loopback>' };
    const options: BrowserContextOptions = { viewport: PHONE, locale: 'en-US', proxy, ...given };
    browser ??= onDisk ? undefined : chromium.launch({ executablePath });
    const context =
      browser && !onDisk
        ? await (await browser).newContext(options)
        : await chromium.launchPersistentContext(join(folder, name), { executablePath, ...options });
    // A wait that is in vain ends before its test does.
    context.setDefaultTimeout(90_000);
    const close = async () => {
      await context.close();
      await cable.close();
    };
    const user = await createUser({ name, journey, url, context, cable, close });
    users.push(user);
    return user;
  };

  return {
    url,
    dataFolder,
    get server() {
      return server;
    },
    join: joinWorld,
    describe: async () => {
      const pages = users.flatMap(({ name, context }) => context.pages().map(page => ({ name, page })));
      const texts = pages.map(async ({ name, page }) => {
        const shown = await page.locator('body').ariaSnapshot({ timeout: 10_000 }).catch(String);
        return `${name} at ${page.url()}\n${shown}`;
      });
      return (await Promise.all(texts)).join('\n\n');
    },
    restart: async () => {
      const { ports } = server;
      await server.stop();
      server = await start(ports);
    },
    close: async () => {
      await Promise.all(users.map(user => user.close()));
      await (await browser)?.close();
      await server.stop();
      rmSync(folder, { recursive: true, force: true });
    },
  };
};
