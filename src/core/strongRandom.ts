import { getRandomValues } from 'expo-crypto';

/** Phones have no `crypto`; identifiers and several packages look for it. */
export const provideStrongRandom = () => {
  if (!('crypto' in globalThis)) Object.assign(globalThis, { crypto: { getRandomValues } });
};
