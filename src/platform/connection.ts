import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';
import type { Connection } from './contracts';

const read = (state: NetworkState) => state.isConnected === true;

export const connection: Connection = {
  isConnected: async () => read(await getNetworkStateAsync()),
  onChange: report => {
    const subscription = addNetworkStateListener(state => report(read(state)));
    return () => subscription.remove();
  },
};
