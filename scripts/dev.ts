import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { startServer } from '../server/main';
import { addSamples } from '../server/samples';
import { readServerOptions, stopOnSignal } from './options';
import { EXPO, getExpoEnvironment } from './web';
import { watchWorkers } from './workers';

// The server and Metro side by side: a saved file shows in the browser at once. Changes in server/ need a new start.

const METRO_PORT = '8081';
const appAddress = `http://localhost:${METRO_PORT}`;

const options = readServerOptions('dev', '.data/dev');
await addSamples(options.dataFolder);
const server = await startServer({ ...options, appAddress });
const workers = await watchWorkers('public');
const metro = spawn(process.execPath, [EXPO, 'start', '--web', '--port', METRO_PORT], {
  env: {
    ...getExpoEnvironment('dev'),
    BROWSER: 'none',
    ZUND_SERVER: `http://localhost:${server.ports.page}`,
  },
  stdio: 'inherit',
});
const stop = async () => {
  metro.kill();
  await workers.dispose();
  await server.stop();
};
stopOnSignal(stop);
console.log(`\nThe page: ${appAddress}   Mails and codes: http://localhost:${server.ports.page}/outbox`);
await once(metro, 'exit');
await stop();
process.exit();
