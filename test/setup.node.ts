import { beforeAll } from 'vitest';
import { setServerOffset } from '../src/core/clock';
import './network';
import './texts';

// A file that spoke with a server leaves its clock to the next one.
beforeAll(() => setServerOffset(0));
