import type { Device } from './contracts';

export const device: Device = {
  getFacts: () => ({
    systemVersion: typeof navigator === 'undefined' ? undefined : navigator.userAgent,
    isEmulator: false,
    isTablet: false,
    hasNotch: false,
  }),
  getInstallFacts: async () => ({}),
  getLocales: () => (typeof navigator === 'undefined' ? [] : [...(navigator.languages ?? [])]),
  getCodeAddress: () => (typeof location === 'undefined' ? undefined : location.href),
};
