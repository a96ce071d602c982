import type { Connection } from './contracts';

const read = () => typeof window === 'undefined' || navigator.onLine;

export const connection: Connection = {
  isConnected: async () => read(),
  onChange: report => {
    if (typeof window === 'undefined') return () => undefined;
    const listener = () => report(read());
    window.addEventListener('online', listener);
    window.addEventListener('offline', listener);
    return () => {
      window.removeEventListener('online', listener);
      window.removeEventListener('offline', listener);
    };
  },
};
