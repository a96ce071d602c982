import { File, Paths } from 'expo-file-system';
import { shareAsync } from 'expo-sharing';
import { Share } from 'react-native';
import type { ShareSheet } from './contracts';

export const shareSheet: ShareSheet = {
  canShareText: true,
  shareText: async (text, { title, subject } = {}) => {
    await Share.share({ message: text }, { dialogTitle: title, subject });
  },
  sharePicture: async (address, fileName) => {
    const copy = await File.downloadFileAsync(address, new File(Paths.cache, fileName), { idempotent: true });
    await shareAsync(copy.uri);
  },
};
