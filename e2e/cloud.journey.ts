import { build } from 'esbuild';
import { expect, test } from 'vitest';
import { playCloudJourney } from '../server/journey/journey';
import type { Person } from '../server/journey/person';
import { startWorld, type User } from './harness';

declare global {
  interface Window {
    person: Person;
  }
}

const world = await startWorld();

const bundleClient = async () => {
  const { outputFiles } = await build({
    stdin: {
      contents: `import { createPerson } from './server/journey/person'; window.createPerson = createPerson;`,
      resolveDir: '.',
    },
    bundle: true,
    write: false,
    format: 'iife',
    define: { 'process.env.NODE_ENV': '"production"' },
  });
  return outputFiles[0]?.text ?? '';
};

test('two people meet in the cloud, with the client in Chromium', async () => {
  const client = await bundleClient();

  /** On a page of the same origin without the app, which would open a client of its own. */
  const enter = async (user: User): Promise<Person> => {
    await user.open('/settings.json');
    await user.page.addScriptTag({ content: client });
    await user.page.evaluate(`createPerson(location.origin).then(person => { window.person = person; })`);
    const call = (name: string, args: unknown[]) =>
      user.page.evaluate(
        ([name, args]) => {
          const run = window.person[name as keyof Person] as (...args: unknown[]) => Promise<unknown>;
          return run(...args);
        },
        [name, args] as const,
      );
    // A promise's "then" must stay absent, or awaiting the person would call it.
    return new Proxy({} as Person, {
      get: (_, name) => (name === 'then' ? undefined : (...args: unknown[]) => call(String(name), args)),
    });
  };

  const users = [await world.join('anna'), await world.join('ben')];
  let joined = 0;
  await playCloudJourney({
    address: world.url,
    dataFolder: world.dataFolder,
    join: () => enter(users[joined++] as User),
    reload: () => enter(users[0] as User),
  });
  expect(users.flatMap(({ errors }) => errors.filter(error => !/permission|400|403/i.test(error)))).toEqual(
    [],
  );
}, 120_000);
