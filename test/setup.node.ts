import { createNodeEngine } from '../src/data/local/driver/node';
import { localSettings } from '../src/data/local/settings';
import './network';

// The local databases of each test file lie in its memory.
localSettings.engine = createNodeEngine();
