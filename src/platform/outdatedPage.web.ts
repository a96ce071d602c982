import type { ReloadOutdatedPage } from './contracts';

export const reloadOutdatedPage: ReloadOutdatedPage = async path => {
  // Without an answer the browser's own error page would take the app's place.
  const answer = await fetch('/', { method: 'HEAD', cache: 'no-store' }).catch(() => undefined);
  if (!answer?.ok) return false;
  if (path) location.replace(path);
  else location.reload();
  return true;
};
