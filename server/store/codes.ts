import { randomBytes, randomInt, timingSafeEqual } from 'node:crypto';
import { DAY } from '../../src/core/time';
import { addTables, type Database } from './database';

export type CodeKind = 'VERIFY_EMAIL' | 'PASSWORD_RESET' | 'VERIFY_AND_CHANGE_EMAIL' | 'PHONE';

/** Something sent to a person that proves, when it comes back, that the address or number is theirs. */
interface SentCode {
  id: string;
  kind: CodeKind;
  /** The account that asked; a phone number may ask without one. */
  uid?: string;
  /** The mail address or phone number that is proven. */
  target: string;
  expiresAt: number;
}

export interface CodeStore {
  /** `digits` is for a text message; a link needs the id alone. */
  create: (code: Omit<SentCode, 'id'>) => { id: string; digits: string };
  get: (id: string) => SentCode | undefined;
  /** Counts each try; after the fifth wrong one the code is gone. */
  matches: (id: string, digits: string) => boolean;
  remove: (id: string) => void;
  /** Of a used link: opened again, it can only prove the address that it has proven. */
  spend: (id: string) => void;
  /** Removes all mail codes that would still let somebody take over the account. */
  removeKeys: (uid: string) => void;
  /** All that was sent to an address or number, or for an account. */
  removeOf: (uid: string, targets: string[]) => void;
}

const MAX_TRIES = 5;
const KEPT_AFTER_END = DAY;

const TABLES = [
  `create table sentCodes (
     id text primary key, kind text not null, uid text, target text not null, expiresAt integer not null,
     digits text not null, tries integer not null default 0
   ) without rowid;
   create index sentCodesByEnd on sentCodes (expiresAt)`,
];

export const createCodeStore = (database: Database, now: () => number): CodeStore => {
  addTables(database, 'codes', TABLES);
  const insert = database.prepare(
    'insert into sentCodes (id, kind, uid, target, expiresAt, digits) values (?, ?, ?, ?, ?, ?)',
  );
  const removeOld = database.prepare('delete from sentCodes where expiresAt < ?');
  const select = database.prepare<[string], SentCode & { uid: string | null }>(
    'select id, kind, uid, target, expiresAt from sentCodes where id = ?',
  );
  const countTry = database
    .prepare<[string], string>('update sentCodes set tries = tries + 1 where id = ? returning digits')
    .pluck();
  const removeTried = database.prepare('delete from sentCodes where id = ? and tries >= ?');
  const remove = database.prepare('delete from sentCodes where id = ?');
  const spend = database.prepare(`update sentCodes set kind = 'VERIFY_EMAIL' where id = ?`);
  const removeFor = database.prepare('delete from sentCodes where uid = ? or target = ?');

  const removeKeys = database.prepare(
    `delete from sentCodes where uid = ? and kind in ('PASSWORD_RESET', 'VERIFY_AND_CHANGE_EMAIL')`,
  );

  return {
    create: ({ kind, uid, target, expiresAt }) => {
      removeOld.run(now() - KEPT_AFTER_END);
      const id = randomBytes(24).toString('base64url');
      const digits = String(randomInt(100_000, 1_000_000));
      insert.run(id, kind, uid ?? null, target, expiresAt, digits);
      return { id, digits };
    },
    get: id => {
      const code = select.get(id);
      return code && { ...code, uid: code.uid ?? undefined };
    },
    matches: (id, digits) => {
      const expected = countTry.get(id);
      const given = Buffer.from(digits);
      const right =
        expected !== undefined &&
        given.length === expected.length &&
        timingSafeEqual(given, Buffer.from(expected));
      if (!right) removeTried.run(id, MAX_TRIES);
      return right;
    },
    remove: id => void remove.run(id),
    spend: id => void spend.run(id),
    removeKeys: uid => void removeKeys.run(uid),
    removeOf: (uid, targets) => {
      for (const target of [uid, ...targets]) removeFor.run(uid, target);
    },
  };
};
