import { Linking } from 'react-native';
import type { Opener } from './contracts';

export const opener: Opener = {
  canOpen: address => Linking.canOpenURL(address),
  open: async address => {
    await Linking.openURL(address);
  },
};
