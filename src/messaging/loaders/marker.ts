import { deviceDb } from '../../data/app';

/**
 * How far this device has followed something: the server's time of the newest change that it has stored together with
 * everything before it. It cannot be read from the rows themselves: one that came on another road may be newer than what
 * is still missing.
 */
export const createMarker = (name: string) => {
  const marker = deviceDb.collection('markers').doc(name);
  return {
    get: async () => {
      const at = (await marker.get())?.at;
      return at instanceof Date ? at : undefined;
    },
    set: async (at: Date) => {
      await marker.set({ at });
    },
  };
};
