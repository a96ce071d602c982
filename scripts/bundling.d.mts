import type { BuildOptions } from 'esbuild';

export const NODE_BUNDLE: BuildOptions & { write: false };
