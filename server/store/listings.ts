import { fold, foldForSearch } from '../../src/core/letters';
import { LOOOKING_FOR_PLAYERS } from '../../src/core/paths';
import type { Listing } from '../../src/core/records';
import type { ListingSearch } from '../operations/cloud';
import { offeredSlots } from '../operations/listings/matching';
import { addTables, type Database } from './database';
import type { DocumentStore } from './documents';
import { toPlain } from './documents/plain';
import type { StoredDocument } from './documents/query';

/**
 * The open listings in a table of their own. A search has many conditions in any mixture, and those of the documents'
 * indexes are made for one question each.
 */
const TABLES = [
  `create table listings (
     id integer primary key, enabledAt integer not null, type text, language text, rpg text, timezoneOffset real,
     newPlayers integer not null, mature integer not null, playerSlots integer not null,
     ownerCreatedAt integer not null, ownerAlignmentGe real not null, ownerAlignmentLc real not null,
     text text not null
   );
   create index listingsByTime on listings (
     enabledAt desc, id desc, type, language, rpg, timezoneOffset, newPlayers, mature, playerSlots
   );
   create table listingsRead (time integer not null);
   insert into listingsRead values (0)`,
  // The texts are read anew, without their accents.
  'update listingsRead set time = 0',
];

const toRow = (id: number, listing: Omit<Listing, 'key'>) => ({
  id,
  enabledAt: listing.enabledAt?.getTime() ?? 0,
  type: listing.type ?? null,
  language: listing.language ?? null,
  rpg: listing.rpg ?? null,
  timezoneOffset: listing.timezoneOffset ?? null,
  newPlayers: listing.newPlayers ? 1 : 0,
  mature: listing.mature ? 1 : 0,
  playerSlots: offeredSlots(listing),
  ownerCreatedAt: listing.ownerCreatedAt?.getTime() ?? 0,
  ownerAlignmentGe: listing.ownerAlignmentGe ?? 0,
  ownerAlignmentLc: listing.ownerAlignmentLc ?? 0,
  text: foldForSearch(`${listing.name ?? ''}\n${listing.description ?? ''}`),
});
const COLUMNS = Object.keys(toRow(0, {}));

export const createListingSearch = (
  database: Database,
  documents: Pick<DocumentStore, 'changedSince' | 'last' | 'load'>,
) => {
  addTables(database, 'listings', TABLES);
  const write = database.prepare(`insert or replace into listings values (@${COLUMNS.join(', @')})`);
  const remove = database.prepare('delete from listings where id = ?');
  const setRead = database.prepare('update listingsRead set time = ?');
  const firstTime = database.prepare<[], number>('select created from documents order by id limit 1').pluck();
  let read = database.prepare<[], number>('select time from listingsRead').pluck().get() ?? 0;

  /** Takes over what has changed since the last search, by whatever process. */
  const catchUp = () => {
    const now = documents.last();
    const ids = documents.changedSince(read, {
      parent: '',
      collection: LOOOKING_FOR_PLAYERS,
      group: false,
      order: [],
      offset: 0,
    });
    if (ids.length) {
      database
        .transaction(() => {
          for (const id of ids) {
            const fields = documents.load(id)?.document?.fields;
            const listing = fields && (toPlain(fields) as Listing);
            if (listing?.enabled && !listing._deleted) write.run(toRow(id, listing));
            else remove.run(id);
          }
          setRead.run(now);
        })
        .immediate();
    }
    read = now;
  };

  /** The newest first. */
  return (search: ListingSearch): StoredDocument[] => {
    catchUp();
    const conditions: string[] = [];
    const values: (string | number)[] = [];
    const ask = (condition: string, value: string | number | undefined) => {
      if (value === undefined) return;
      conditions.push(condition);
      values.push(value);
    };
    const askFlag = (column: string, flag: boolean | undefined) =>
      ask(`${column} = ?`, flag === undefined ? undefined : Number(flag));
    const askList = (column: string, list: readonly unknown[] | undefined) =>
      ask(`${column} in (select value from json_each(?))`, list && JSON.stringify(list));

    askList('type', search.types);
    askList('language', search.language);
    askList('rpg', search.rpg);
    askList('timezoneOffset', search.timezoneOffset);
    askFlag('newPlayers', search.newPlayers);
    askFlag('mature', search.mature);
    ask('playerSlots >= ?', search.playerSlots);
    ask('ownerAlignmentGe >= ?', search.ownerAlignmentGe);
    ask('ownerAlignmentLc >= ?', search.ownerAlignmentLc);
    // On a server that is younger nobody could meet it.
    if ((search.ownerCreatedAt ?? 0) > (firstTime.get() ?? 0))
      ask('ownerCreatedAt <= ?', search.ownerCreatedAt);
    for (const word of fold(search.text ?? '').split(/\s+/)) if (word) ask('instr(text, ?)', word);

    const found = database
      .prepare<(string | number)[], number>(
        `select id from listings ${conditions.length ? `where ${conditions.join(' and ')}` : ''}
         order by enabledAt desc, id desc limit ? offset ?`,
      )
      .pluck()
      .all(...values, search.limit, search.skip);
    return found.flatMap(id => documents.load(id)?.document ?? []);
  };
};
