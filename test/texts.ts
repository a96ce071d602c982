import { beforeAll } from 'vitest';
import { i18n } from '../src/i18n';

// Files share their modules: each starts without texts, so that none depends on which one came before.
beforeAll(() => i18n.close());
