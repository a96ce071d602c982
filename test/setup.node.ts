import { beforeAll } from 'vitest';
import { setServerOffset } from '../src/core/clock';
import './network';

// A file that spoke with a server leaves its clock to the next one.
beforeAll(() => setServerOffset(0));
