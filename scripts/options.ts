import { parseArgs } from 'node:util';
import { DEFAULT_PORTS, type Ports, type ServerOptions } from '../server/options';

const PORTS = Object.keys(DEFAULT_PORTS) as (keyof Ports)[];

/** `npm start -- --page 9100 --data ../our-campaigns`: a port for each service, the data folder and the address. */
export const readServerOptions = (env: string, dataFolder: string): ServerOptions => {
  const text = { type: 'string' } as const;
  const { values } = parseArgs({
    args: process.argv.slice(3),
    options: { data: text, host: text, ...Object.fromEntries(PORTS.map(name => [name, text])) },
  });
  const given: Record<string, string | undefined> = values;
  const ports: Partial<Ports> = {};
  for (const name of PORTS) {
    if (given[name] === undefined) continue;
    const port = Number(given[name]);
    if (!Number.isInteger(port) || port < 0 || port > 65_535)
      throw new Error(`--${name} needs a port number.`);
    ports[name] = port;
  }
  return { env, ports, dataFolder: given.data ?? dataFolder, ...(given.host && { host: given.host }) };
};

/** Ends the command in order when the terminal or the system asks for it; a second request ends it at once. */
export const stopOnSignal = (stop: () => Promise<void>) => {
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.once(signal, () => {
      stop().then(
        () => process.exit(0),
        (error: unknown) => {
          console.error(error);
          process.exit(1);
        },
      );
    });
  }
};
