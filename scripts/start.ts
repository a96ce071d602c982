import { startServer } from '../server/main';
import { readServerOptions, stopOnSignal } from './options';
import { buildWeb } from './web';

const options = readServerOptions('prod', '.data/play');
// A port or folder that is taken should be heard of now, and not after the build.
await (await startServer(options)).stop();
console.log('Preparing the app (a few minutes the first time) …');
const pageFolder = await buildWeb('prod');
const server = await startServer({ ...options, pageFolder });
stopOnSignal(() => server.stop());
console.log(`\nZund is ready: http://localhost:${server.ports.page}`);
console.log('Press Ctrl+C to stop it.');
