import type { OnPageHide } from './contracts';

export const onPageHide: OnPageHide = report => {
  if (typeof window === 'undefined') return () => undefined;
  // A phone's browser may end a hidden page without another word, and some report only one of the two at a reload.
  const listener = () => {
    if (document.visibilityState === 'hidden') report();
  };
  window.addEventListener('pagehide', report);
  document.addEventListener('visibilitychange', listener);
  return () => {
    window.removeEventListener('pagehide', report);
    document.removeEventListener('visibilitychange', listener);
  };
};
