/*
 * Measures how long a game master waits for a new sheet template to be saved, and how long until
 * ten open sheets show it. The data is first written straight into a folder, on which a real
 * server then starts. A Firebase client signs in, listens to all characters and saves 25 templates
 * one after another. The listeners and the saving loop meet in `expected`, `shown` and `arrive`.
 */
import { initializeApp } from 'firebase/app';
import {
  connectAuthEmulator,
  initializeAuth,
  inMemoryPersistence,
  signInWithCustomToken,
} from 'firebase/auth';
import * as fs from 'firebase/firestore';
import { connectFunctionsEmulator, getFunctions, httpsCallable } from 'firebase/functions';
import { openHostData } from '../../server/hostData';
import { startServer } from '../../server/main';
import { newRecord } from '../../server/operations/records';
import { makeFolder } from '../../server/testParts';
import type { Character, SheetTemplateItem } from '../../src/core/records';
import '../../test/network';
import { report } from '../harness';

/** A game master saves the sheet template while the whole table has its sheets open. */

const FIELDS = 60;
const CHARACTERS = 10;
const SAVES = 25;
const HOST = '127.0.0.1';

const folder = makeFolder();
const host = openHostData(folder.path);
const characterIds = Array.from({ length: CHARACTERS }, (_, i) => `character${i}`);
await host.cloud.transaction(async transaction => {
  const campaign = { name: 'Attic', owner: 'gm', membersArray: ['gm'], contact: false };
  transaction.set('campaigns/c1', newRecord(campaign));
  for (const id of characterIds) {
    transaction.set(`campaigns/c1/characters/${id}`, newRecord({ name: id, players: {}, sheet: {} }));
  }
});
await host.cloud.realtime.update({
  'users/gm/name': 'gm',
  'usersPrivate/gm': { username: 'gm', protected: { confirmedEmail: true } },
});
// The folder is let go before the server opens it for itself.
host.close();

/** Every field reads the first, and a third of them another formula as well. */
const createTemplate = (value: number): SheetTemplateItem[] =>
  Array.from({ length: FIELDS }, (_, i) => ({
    id: `field${i}`,
    label: `Field ${i}`,
    type: 'number',
    defaultValue: i ? { formula: i % 3 ? `floor(:field-0: / 2) + ${i}` : `:field-${i - 1}: + 1` } : { value },
  }));

fs.setLogLevel('silent');
/**
 * Port 0 lets the system pick a free one, so the real numbers must be read from `server.ports`.
 */
const server = await startServer({
  dataFolder: folder.path,
  ports: { documents: 0, accounts: 0, functions: 0, realtime: 0, files: 0, page: 0 },
  test: { administrator: true },
});
const app = initializeApp({ projectId: 'demo-zund', apiKey: 'local' });
const auth = initializeAuth(app, { persistence: inMemoryPersistence });
connectAuthEmulator(auth, `http://${HOST}:${server.ports.accounts}`, { disableWarnings: true });
const documents = fs.initializeFirestore(app, {});
fs.connectFirestoreEmulator(documents, HOST, server.ports.documents);
const functions = getFunctions(app);
connectFunctionsEmulator(functions, HOST, server.ports.functions);
// Comes before the listeners, so that they read as the game master.
await signInWithCustomToken(auth, JSON.stringify({ uid: 'gm' }));

let expected = 0;
/**
 * Does nothing until the first save. Each round puts the `resolve` of its own promise here.
 */
let arrive = () => undefined as void;
const shown = new Map<string, unknown>();
for (const id of characterIds) {
  fs.onSnapshot(fs.doc(documents, 'campaigns/c1/characters', id), snapshot => {
    shown.set(id, (snapshot.data() as Character | undefined)?.sheet?.field0?.value);
    // Resolves only when all ten sheets show the value of this round. Later snapshots may call it
    // again, which changes nothing on a settled promise.
    if (characterIds.every(one => shown.get(one) === expected)) arrive();
  });
}

const save = httpsCallable(functions, 'callableGrouped');
const saves: number[] = [];
const arrivals: number[] = [];
// Each round writes a new value to the first field, so a sheet that still shows the last template
// cannot pass for an updated one.
for (let value = 1; value <= SAVES; value++) {
  expected = value;
  // Set up before the save is sent, as the snapshots may come before its answer. In that case the
  // promise is already settled, and the second time is close to zero.
  const arrived = new Promise<void>(resolve => {
    arrive = resolve;
  });
  const start = performance.now();
  await save({
    _groupedType: 'SHEET_TEMPLATE_UPDATE',
    campaignId: 'c1',
    sheetTemplate: createTemplate(value),
  });
  const saved = performance.now();
  await arrived;
  saves.push(saved - start);
  arrivals.push(performance.now() - saved);
}
// The first three rounds are left out as warm-up, so 22 of the 25 count.
await report(`a template of ${FIELDS} fields with ${CHARACTERS} characters is saved`, saves.slice(3), {
  ms: 500,
});
await report('… and then every open sheet has followed', arrivals.slice(3), { ms: 300 });

await server.stop();
folder.remove();
process.exit();
