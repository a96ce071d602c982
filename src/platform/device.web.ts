import type { Device } from './contracts';

/** Not in every browser. */
type Hints = { userAgentData?: { platform?: string } };

export const device: Device = {
  getFacts: () => ({
    systemVersion: typeof navigator === 'undefined' ? undefined : navigator.userAgent,
    baseOS: typeof navigator === 'undefined' ? undefined : (navigator as Hints).userAgentData?.platform,
    isEmulator: false,
    isTablet: false,
    hasNotch: false,
  }),
  getInstallFacts: async () => ({}),
  getLocales: () => (typeof navigator === 'undefined' ? [] : [...(navigator.languages ?? [])]),
  setLanguage: tag => {
    if (typeof document !== 'undefined') document.documentElement.lang = tag;
  },
  getCodeAddress: () => (typeof location === 'undefined' ? undefined : location.href),
};
