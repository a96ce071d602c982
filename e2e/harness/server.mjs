// Behind this file, because the server's own types know no browser and a journey's do.

export { runAdmin } from '../../server/admin/run';
export { startServer } from '../../server/main';
