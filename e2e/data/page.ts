import { createUserWithEmailAndPassword, signInWithEmailAndPassword } from 'firebase/auth';
import firebase, { type LocalSettings, loadAuth, startCloud } from '../../src/core/cloud';
import { getLocalServerSettings } from '../../src/core/cloud/settings';
import { createDb } from '../../src/data/db/createDb';
import { FieldValue, MODE } from '../../src/data/db/vocabulary';
import type { CollectionRef } from '../../src/data/refs/types';

const loadSettings = async () => {
  const answer = await fetch('/settings.json');
  return getLocalServerSettings((await answer.json()) as LocalSettings, location.hostname);
};

const sign = { in: signInWithEmailAndPassword, up: createUserWithEmailAndPassword };
const db = createDb({ name: 'sync', dbMode: MODE.OFFLINE_READ });
let records: CollectionRef;

/** The data layer of one tab, which keeps the person's records in step and notes what it hears of them. */
const tools = {
  heard: [] as string[],
  errors: [] as unknown[],
  /** Ends with the person's id; without a way to sign in they must be signed in already. */
  async start(way?: keyof typeof sign) {
    await startCloud(loadSettings);
    if (way) await sign[way](firebase.auth(), 'anna@example.org', 'secret1');
    const uid = (await loadAuth())?.uid;
    if (!uid) throw new Error('Nobody is signed in');
    records = db.collection(`users/${uid}/campaigns`);
    records.onLoad(
      changes => {
        for (const { type, data } of changes)
          tools.heard.push(`${type} ${data.key} ${String(data.userStatus)}`);
      },
      error => tools.errors.push(error),
    );
    return uid;
  },
  /** By id, as the screens would show them. */
  async read() {
    const rows = await records.get();
    return Object.fromEntries(rows.map(({ key, userStatus }) => [key, userStatus]));
  },
  /** Shows a write that arrives twice. */
  add: (id: string, count: number) => records.update(id, { userStatus: FieldValue.increment(count) }),
};
export type Tools = typeof tools;
Object.assign(globalThis, { tools });
