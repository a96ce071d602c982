import type { RunningServer, ServerOptions } from '../../server/options';

export const startServer: (options: ServerOptions) => Promise<RunningServer>;
