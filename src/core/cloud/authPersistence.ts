import AsyncStorage from '@react-native-async-storage/async-storage';
import { getReactNativePersistence, type Persistence } from 'firebase/auth';
import type { KeyValueStorage } from '../../platform/contracts';

// The client's types leave out what only its build for phones has.
declare module 'firebase/auth' {
  export function getReactNativePersistence(storage: KeyValueStorage): Persistence;
}

export const authPersistence: Persistence[] = [getReactNativePersistence(AsyncStorage)];
