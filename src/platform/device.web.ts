import type { Device } from './contracts';

export const device: Device = {
  getFacts: () => ({
    systemVersion: typeof navigator === 'undefined' ? undefined : navigator.userAgent,
    isEmulator: false,
    isTablet: false,
  }),
  getLocales: () => (typeof navigator === 'undefined' ? [] : [...(navigator.languages ?? [])]),
  getCodeAddress: () => (typeof location === 'undefined' ? undefined : location.href),
};
