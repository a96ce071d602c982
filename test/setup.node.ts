import { afterAll, beforeAll } from 'vitest';
import { setServerOffset } from '../src/core/clock';
import { resetSyncData } from '../src/core/syncData';
import { i18n } from '../src/i18n';
import { checkIndexes } from './indexes';
import './phoneEngine';
import './network';

// A file leaves the clock of its server and what its screens shared to the next one.
beforeAll(() => setServerOffset(0));
beforeAll(resetSyncData);
// Files share their modules: each starts without texts, so that none depends on which one came before. It must stand here,
// since of what this file imports nothing runs a second time.
beforeAll(() => i18n.close());
afterAll(checkIndexes);
