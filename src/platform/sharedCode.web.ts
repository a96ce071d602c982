import type { LoadSharedCode } from './contracts';

/** The build names the file in the page (`scripts/web.ts`); a page of the bundler has all in one piece. */
const load = () =>
  new Promise<void>((resolve, reject) => {
    const link = globalThis.document?.querySelector<HTMLLinkElement>('#shared-code');
    if (!link) return resolve();
    const script = document.createElement('script');
    script.src = link.href;
    script.onload = () => resolve();
    script.onerror = () => {
      script.remove();
      reject(new Error('The shared code did not come'));
    };
    document.head.append(script);
    return undefined;
  });

let loading: Promise<void> | undefined;
export const loadSharedCode: LoadSharedCode = () => {
  loading ??= load().catch((error: unknown) => {
    loading = undefined; // the next one who asks tries again
    throw error;
  });
  return loading;
};
