/*
 * Keeps accounts as JSON texts in one table, and the identities that lead to them in a second one.
 * Lookups read the JSON through prepared statements, while saving and removing change both tables
 * in one transaction. Watchers hear of ended sessions once such a change has gone through, so a
 * save that fails tells nobody.
 */
import { addTables, type Database } from './database';

/** One way to sign in: "password", "phone", "google.com", … with the id that it knows the person by. */
export interface Identity {
  providerId: string;
  rawId: string;
  email?: string;
  displayName?: string;
  photoUrl?: string;
  phoneNumber?: string;
}

export interface AccountRecord {
  uid: string;
  /** In lower case. */
  email?: string;
  emailVerified: boolean;
  displayName?: string;
  photoUrl?: string;
  phoneNumber?: string;
  /** As `hashPassword` made it. */
  password?: string;
  disabled: boolean;
  identities: Identity[];
  /** Milliseconds; sessions opened before `sessionsSince` have ended. */
  createdAt: number;
  lastLoginAt: number;
  sessionsSince: number;
}

export interface AccountStore {
  get: (uid: string) => AccountRecord | undefined;
  byEmail: (email: string) => AccountRecord | undefined;
  byPhone: (phoneNumber: string) => AccountRecord | undefined;
  byIdentity: (providerId: string, rawId: string) => AccountRecord | undefined;
  list: () => AccountRecord[];
  /** Fails when another account holds the address, the number or one of the identities. */
  save: (account: AccountRecord) => void;
  remove: (uid: string) => void;
  /** Hears whose sessions have ended: by a new password, or with the account. */
  watchEnds: (watcher: (uid: string) => void) => void;
}

/**
 * `JSON.stringify` leaves out undefined fields, so an account without an address or number gives
 * null here. A unique index allows many nulls, but no address twice.
 */
const TABLES = [
  `create table accounts (uid text primary key, record text not null) without rowid;
   create unique index accountsByEmail on accounts (record ->> '$.email');
   create unique index accountsByPhone on accounts (record ->> '$.phoneNumber');
   create table identities (
     providerId text, rawId text, uid text not null, primary key (providerId, rawId)
   ) without rowid;
   create index identitiesByAccount on identities (uid)`,
];

export const createAccountStore = (database: Database): AccountStore => {
  addTables(database, 'accounts', TABLES);
  // The condition becomes part of the SQL text, so pass only fixed text here and give values
  // through the placeholders. Each call parses the JSON anew, so changing a record changes nothing
  // stored until it is saved.
  const find = (condition: string) => {
    const select = database
      .prepare<string[], string>(`select record from accounts where ${condition}`)
      .pluck();
    return (...values: string[]) => {
      const record = select.get(...values);
      return record === undefined ? undefined : (JSON.parse(record) as AccountRecord);
    };
  };
  const all = database
    .prepare<[], string>(`select record from accounts order by record ->> '$.createdAt'`)
    .pluck();
  const write = database.prepare(
    'insert into accounts values (?, ?) on conflict (uid) do update set record = excluded.record',
  );
  const remove = database.prepare('delete from accounts where uid = ?');
  const addIdentity = database.prepare('insert into identities values (?, ?, ?)');
  const removeIdentities = database.prepare('delete from identities where uid = ?');

  const get = find('uid = ?');
  const watchers: ((uid: string) => void)[] = [];
  const tellEnd = (uid: string) => {
    for (const watcher of watchers) watcher(uid);
  };
  // An identity that another account holds breaks the primary key. The whole transaction is then
  // undone, the record written first included.
  const save = database.transaction((account: AccountRecord) => {
    write.run(account.uid, JSON.stringify(account));
    // Old rows go first: an identity that the account keeps would otherwise collide with its own
    // row, and one that it dropped would still lead here.
    removeIdentities.run(account.uid);
    for (const { providerId, rawId } of account.identities) addIdentity.run(providerId, rawId, account.uid);
  });
  const removeAll = database.transaction((uid: string) => {
    removeIdentities.run(uid);
    remove.run(uid);
  });

  return {
    get,
    byEmail: find(`record ->> '$.email' = ?`),
    byPhone: find(`record ->> '$.phoneNumber' = ?`),
    byIdentity: find('uid = (select uid from identities where providerId = ? and rawId = ?)'),
    list: () => all.all().map(record => JSON.parse(record) as AccountRecord),
    save: account => {
      // Read before saving, since afterwards only the new record is left to compare with.
      const before = get(account.uid);
      save(account);
      const { sessionsSince, disabled } = account;
      // A new account has no sessions to end. Raising `sessionsSince` from 1000 to 2000 tells the
      // watchers; saving an account again that was disabled before does not.
      if (before && (sessionsSince > before.sessionsSince || (disabled && !before.disabled)))
        tellEnd(account.uid);
    },
    remove: uid => {
      removeAll(uid);
      tellEnd(uid);
    },
    watchEnds: watcher => void watchers.push(watcher),
  };
};
