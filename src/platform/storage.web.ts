import type { KeyValueStorage } from './contracts';

export const createMemoryStorage = (values = new Map<string, string>()): KeyValueStorage => ({
  getItem: async key => values.get(key) ?? null,
  setItem: async (key, value) => void values.set(key, value),
  removeItem: async key => void values.delete(key),
});

/** Even looking at `localStorage` throws in a browser that blocks it. */
const getLocalStorage = () => {
  try {
    return typeof window === 'undefined' ? undefined : window.localStorage;
  } catch {
    return undefined;
  }
};

const createStorage = (local = getLocalStorage()): KeyValueStorage =>
  local
    ? {
        getItem: async key => local.getItem(key),
        setItem: async (key, value) => local.setItem(key, value),
        removeItem: async key => local.removeItem(key),
      }
    : createMemoryStorage();

export const storage = createStorage();
