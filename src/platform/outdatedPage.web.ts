import type { ReloadOutdatedPage } from './contracts';

export const reloadOutdatedPage: ReloadOutdatedPage = async () => {
  // Without an answer the browser's own error page would take the app's place.
  const answer = await fetch('/', { method: 'HEAD', cache: 'no-store' }).catch(() => undefined);
  if (answer?.ok) location.reload();
};
