import { existsSync, statSync } from 'node:fs';
import { extname, join } from 'node:path';
import type { User } from './user';

/** Like an installed app: its own files need no connection. */
export const install = async ({ context }: User, { url }: { url: string }, pageFolder: string) => {
  const settings = await (await fetch(`${url}/settings.json`)).text();
  await context.route(`${url}/**`, async route => {
    const { pathname } = new URL(route.request().url());
    const path = join(pageFolder, pathname);
    if (pathname === '/settings.json')
      await route.fulfill({ body: settings, contentType: 'application/json' });
    else if (existsSync(path) && statSync(path).isFile()) await route.fulfill({ path });
    else if (extname(path)) await route.fulfill({ status: 404 });
    else await route.fulfill({ path: join(pageFolder, 'index.html') });
  });
};
