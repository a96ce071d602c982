import { browserLocalPersistence, indexedDBLocalPersistence, type Persistence } from 'firebase/auth';

/** In Node the client keeps both in memory. */
export const authPersistence: Persistence[] = [indexedDBLocalPersistence, browserLocalPersistence];
