import { getStringAsync, setStringAsync } from 'expo-clipboard';
import type { Clipboard } from './contracts';

export const clipboard: Clipboard = {
  read: () => getStringAsync(),
  write: async text => {
    await setStringAsync(text);
  },
};
