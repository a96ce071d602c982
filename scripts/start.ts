import { startServer } from '../server/main';
import { readServerOptions, stopOnSignal } from './options';
import { buildWeb } from './web';

const options = readServerOptions('prod', '.data/play');
console.log('Preparing the app (a few minutes the first time) …');
const pageFolder = await buildWeb('prod');
const server = await startServer({ ...options, pageFolder });
stopOnSignal(() => server.stop());
console.log(`\nZund is ready: http://localhost:${server.ports.page}`);
console.log('Press Ctrl+C to stop it.');
