import type { RunningServer, ServerOptions } from '../../server/options';

export const startServer: (options: ServerOptions) => Promise<RunningServer>;
export const runAdmin: (args: string[]) => Promise<string[]>;
