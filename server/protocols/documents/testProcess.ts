import { startDocuments } from './testDocuments';

// A process that can be killed: `node testProcess.mjs FOLDER PORT` says its port when it is ready.
const [dataFolder = '', port] = process.argv.slice(2);
const server = await startDocuments({ dataFolder, port: Number(port) });
console.log(server.port);
