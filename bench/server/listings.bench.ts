/*
 * Stores 20,000 made-up listings and times searches of several shapes among them, from broad
 * filters to a far page. Each listing follows from its number alone, so every run searches the
 * same data. The very first search is timed apart, as it bears the cost of reading the listings.
 */
import { openHostData } from '../../server/hostData';
import type { ListingSearch } from '../../server/operations/cloud';
import { newRecord } from '../../server/operations/records';
import { makeFolder } from '../../server/testParts';
import { LFP_TYPES } from '../../src/core/constants';
import { LFP_LANGUAGES } from '../../src/messaging/listings/options/languages';
import { RPG_SYSTEMS } from '../../src/messaging/listings/options/systems';
import { measure, report } from '../harness';

const LISTINGS = 20_000;
const WORDS =
  `the party travels by night through a drowned city where old magic sleeps under every bridge and a ferryman
  knows your name bring one brave character some patience and a love for slow stories we write daily and laugh often`.split(
    /\s+/,
  );

const folder = makeFolder();
const { cloud, close } = openHostData(folder.path);

const types = Object.values(LFP_TYPES);
/** About 1,100 characters, which is much for a listing. */
const describe = (n: number) =>
  `${Array.from({ length: 220 }, (_, i) => WORDS[(n * 7 + i * (1 + (n % 11))) % WORDS.length]).join(' ')} ${n % 1000 === 7 ? 'xylophone' : ''}`;
/**
 * Remainders spread the values evenly. Number 26 gets type 2, language 26, system 26 * 13 = 338,
 * offset 1 - 12 = -11 and 9 slots. The lists need at least 4, 36 and 477 entries, or some listings
 * would lack a value.
 */
const addListing = (n: number) => ({
  name: `Campaign ${n}`,
  description: describe(n),
  type: types[n % 4],
  language: LFP_LANGUAGES[n % 36],
  rpg: RPG_SYSTEMS[(n * 13) % 477],
  timezoneOffset: (n % 25) - 12,
  playerSlots: 1 + (n % 9),
  newPlayers: n % 3 === 0,
  mature: n % 5 === 0,
  enabled: true,
  enabledAt: new Date(n * 1000),
  owner: `user${n}`,
});
// One transaction for each thousand, 20 in all. The inner loop does not look at the total, so
// `LISTINGS` must be a multiple of 1,000.
for (let first = 0; first < LISTINGS; first += 1000) {
  await cloud.transaction(async transaction => {
    for (let n = first; n < first + 1000; n++)
      transaction.set(`lookingForPlayers/c${n}`, newRecord(addListing(n)));
  });
}

const PAGE = { skip: 0, limit: 25 };
/**
 * Gives back a function, so that `measure` can run the search itself. What a search states
 * replaces the defaults of `PAGE`.
 */
const find = (search: Partial<ListingSearch>) => () => cloud.findListings({ ...PAGE, ...search });
const start = performance.now();
await find({})();
await report('the first search, which reads 20,000 listings', [performance.now() - start]);

/**
 * Three of four types, and the four in five that are not mature, leave 12 of every 20 listings:
 * 12,000. Skipping 10,000 of them still lands on a full page.
 */
const base = { types: types.slice(0, 3), mature: false };
const languages = LFP_LANGUAGES.slice(0, 10);
const bar = { ms: 50 };
const searches: [name: string, search: Partial<ListingSearch>][] = [
  ['with three filters of ten choices', { ...base, language: languages, rpg: RPG_SYSTEMS.slice(0, 200) }],
  ['that fits one in a thousand', { ...base, language: ['Deutsch'], rpg: RPG_SYSTEMS.slice(0, 60) }],
  ['that fits none', { ...base, language: ['Deutsch'], rpg: ['none'], timezoneOffset: [1, 2] }],
  ['for a word that stands in every listing', { ...base, text: 'night' }],
  ['for a word in one of a thousand', { ...base, text: 'xylophone' }],
  ['for words that stand nowhere', { text: 'night xylophones' }],
  ['for its 400th page', { ...base, skip: 10_000 }],
];
for (const [name, search] of searches) await measure(`a search ${name}`, { run: find(search), bar });

close();
folder.remove();
