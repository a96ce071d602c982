import { runAdmin } from './admin/run';

/** `npm run admin`: the host's tool. */
for (const line of await runAdmin(process.argv.slice(3))) console.log(line);
