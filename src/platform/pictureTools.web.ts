import type { PictureTools } from './contracts';
import type { PictureJobs } from './pictures.worker';
import { loadWorkerCode } from './workerCode';

/** In a variable, else the bundler looks for a module there. */
const WORKER = '/db/pictures.worker.mjs';

/** A worker for each job: what a large picture took of the memory is free again afterwards. */
const run = async <Kind extends keyof PictureJobs>(
  kind: Kind,
  ...args: Parameters<PictureJobs[Kind]>
): Promise<Awaited<ReturnType<PictureJobs[Kind]>>> => {
  type Result = Awaited<ReturnType<PictureJobs[Kind]>>;
  const worker = new Worker(await loadWorkerCode(WORKER), { type: 'module' });
  try {
    return await new Promise<Result>((resolve, reject) => {
      worker.onmessage = ({ data }: MessageEvent<{ result: Result; error?: string }>) =>
        data.error === undefined ? resolve(data.result) : reject(new Error(data.error));
      worker.onerror = ({ message }) => reject(new Error(`The picture worker failed: ${message}`));
      worker.postMessage({ kind, args });
    });
  } finally {
    worker.terminate();
  }
};

/** There is one editor, so the copy before is free when the next one opens. */
let opened = '';

export const pictureTools: PictureTools = {
  load: () => loadWorkerCode(WORKER),
  open: async (uri, maxSide) => {
    const { file, ...size } = await run('open', uri, maxSide);
    URL.revokeObjectURL(opened);
    opened = URL.createObjectURL(file);
    return { ...size, uri: opened };
  },
  cut: ({ uri }, cut) => run('cut', uri, cut),
};
