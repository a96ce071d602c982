import AsyncStorage from '@react-native-async-storage/async-storage';
import type { KeyValueStorage } from './contracts';

export const storage: KeyValueStorage = AsyncStorage;
