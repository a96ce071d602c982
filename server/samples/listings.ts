/*
 * Holds the sample hosts and what they list, as plain data that the seeding code turns into
 * accounts, campaigns and listings. Both arrays are read in order: a host's place decides the
 * account id and who joins whose campaign, and a listing's place decides its age, five hours less
 * for each step down. Entries are written as small objects spread into one, which only keeps the
 * lines short; the result is flat. Hosts, systems and languages are checked by their types, while
 * time zones are plain strings that have to match a table when the samples are made.
 */
import type { LfpType } from '../../src/core/constants';
import type { LFP_LANGUAGES } from '../../src/messaging/listings/options/languages';
import type { RPG_SYSTEMS } from '../../src/messaging/listings/options/systems';

/**
 * The order matters. The place in this list gives the id, from sample-1 to sample-16, so a name
 * put in the middle would shift the ids of all behind it; a new one belongs at the end. Members
 * are also taken from the top, leaving out the host: the single player of 'Mice of Mill Lane' is
 * the first name here. The first account also tells whether a folder has its samples already. `as
 * const` keeps the names as literals, from which the type of `host` is made.
 */
export const SAMPLE_HOSTS = [
  'Mira',
  'Jonas',
  'Adaeze',
  'Tomás',
  'Keiko',
  'Lucas',
  'Freya',
  'Omar',
  'Greta',
  'Nils',
  'Priya',
  'Sam',
  'Elif',
  'Marek',
  'Chloé',
  'Diego',
] as const;

/**
 * One campaign together with its listing. `host`, `players` and `picture` only steer how the
 * campaign is made; every other field is passed on with the listing, so a field added here is sent
 * along as well, unless the seeding code takes it out first. Where `type` or `language` is left
 * out, 'rpg' and 'English' are filled in; the other optional fields have no such default in the
 * listing.
 */
interface SampleListing {
  /**
   * Names both the campaign and the listing. The campaign is found again by its owner and this
   * name, so the two listings of one host must not share it.
   */
  name: string;
  /**
   * Only a name from the list above compiles. This matters because an unknown one would not fail
   * when the id is made: it would give sample-0, which has no account.
   */
  host: (typeof SAMPLE_HOSTS)[number];
  /** How many of the other hosts play along already. */
  players?: number;
  /**
   * The name of a file without its ending: 'dragon' is read from
   * server/samples/pictures/dragon.jpg and becomes the campaign's avatar as a data URL. A name
   * added here needs its file, or reading it throws and the seeding stops there. Several listings
   * may share a picture.
   */
  picture?: 'campfire' | 'dragon' | 'skyship' | 'sunken-crown' | 'tower' | 'woods';
  /**
   * Overrides 'rpg'. The two 'chat' entries below name neither a system nor a time zone, while the
   * 'invite' ones have both.
   */
  type?: LfpType;
  /**
   * Set where the description is not in English, so that the two agree; 'Tea with the Oni' spells
   * out the default.
   */
  language?: (typeof LFP_LANGUAGES)[number];
  /**
   * Left out where no published system is played, as in 'Clockwork Caravan', whose host explains
   * rules of their own.
   */
  rpg?: (typeof RPG_SYSTEMS)[number];
  /**
   * Must equal the text of a row in the time zone table, character by character. The compiler
   * cannot check this, as the type is a plain string, and a text that is not found raises no
   * error: the listing then merely gets no offset.
   */
  timezone?: string;
  /**
   * Includes those who play already: 'Thursday Voice Table' has 5 with 3 players and speaks of two
   * free seats. Keep it above `players`, as in each entry below; nothing here compares the two.
   */
  playerSlots: number;
  /**
   * Either true or left out, so an entry never spells out false. The same holds for `mature`.
   */
  newPlayers?: true;
  mature?: true;
  /**
   * Used twice, for the campaign and for the listing.
   */
  description: string;
}

/**
 * These labels are keys into the time zone table and not just text to show, so they may not be
 * reworded. The offset is taken from the row found, never from the figures in the label.
 */
const LONDON = '(UTC) Edinburgh, London';
/**
 * The most used of them, by nine listings. Labels without a constant, such as the one for
 * Istanbul, stand in their entry.
 */
const BERLIN = '(UTC+01:00) Amsterdam, Berlin, Bern, Rome, Stockholm, Vienna';
const NEW_YORK = '(UTC-05:00) Eastern Time (US & Canada)';
const LOS_ANGELES = '(UTC-08:00) Pacific Time (US & Canada)';
const SAO_PAULO = '(UTC-03:00) Brasilia';

/** The newest last. No host has more than two, as everywhere. */
export const SAMPLE_LISTINGS: readonly SampleListing[] = [
  {
    ...{ name: 'Bring Your Own Ghost', host: 'Sam', type: 'chat', playerSlots: 9, newPlayers: true },
    description:
      'Every Friday somebody tells a ghost story, and the others may ask three questions. No dice, no rules, lights off.',
  },
  {
    ...{ name: 'Salt and Sails', host: 'Diego', players: 3, picture: 'sunken-crown', playerSlots: 5 },
    ...{ language: 'Español', rpg: 'Savage Worlds', timezone: '(UTC-05:00) Bogota, Lima, Quito' },
    description:
      'Un barco robado, una tripulación que no se fía de nadie y un mapa que cambia con la luna. Piratas, deudas y tormentas.',
  },
  {
    ...{ name: 'The Night Shift', host: 'Sam', players: 2, picture: 'tower', playerSlots: 3, mature: true },
    ...{ rpg: 'Call of Cthulhu: 5th Edition', timezone: NEW_YORK },
    description:
      'Four nurses in a hospital that has one floor too many after midnight. Slow horror for people who like to write. Talk to me about your limits first.',
  },
  {
    ...{ name: 'Mice of Mill Lane', host: 'Priya', players: 1, picture: 'campfire', playerSlots: 4 },
    ...{ rpg: 'Mouse Guard', timezone: '(UTC+05:30) Chennai, Kolkata, Mumbai, New Delhi', newPlayers: true },
    description:
      'You are as tall as a thimble and as brave as anybody. Deliver letters, outwit the owl, be home before the frost. Friendly to families.',
  },
  {
    ...{ name: 'Ostrów', host: 'Marek', picture: 'woods', playerSlots: 4, language: 'Język Polski' },
    ...{ rpg: 'Fate: Accelerated Edition', timezone: BERLIN },
    description:
      'Wyspa na jeziorze, której wczoraj jeszcze nie było. Ktoś rozpalił na niej ogień. Baśń z dreszczykiem, jeden wpis dziennie.',
  },
  {
    ...{ name: 'Monday Dungeon Club', host: 'Marek', players: 4, type: 'invite', playerSlots: 6 },
    ...{ rpg: 'Basic Fantasy RPG', timezone: BERLIN },
    description:
      'One dungeon, one evening, whoever turns up. We meet in a video call and keep the characters here.',
  },
  {
    ...{ name: 'Clockwork Caravan', host: 'Elif', players: 2, picture: 'skyship', playerSlots: 4 },
    ...{ timezone: '(UTC+03:00) Istanbul', newPlayers: true },
    description:
      'A market on legs walks across the desert, and every town pays it in stories. Bring a trade and a secret. Simple rules of my own, explained in five messages.',
  },
  {
    ...{ name: 'Ejderin Uykusu', host: 'Elif', picture: 'dragon', playerSlots: 5, language: 'Türkçe' },
    ...{ rpg: 'Dungeon World', newPlayers: true },
    description:
      'Ejder yüz yıldır uyuyor, köy de onun sırtında. Bu sabah yer kımıldadı. Yeni başlayanlar için uygun.',
  },
  {
    ...{ name: 'Le Train de 23 h 10', host: 'Chloé', players: 2, picture: 'campfire', playerSlots: 3 },
    ...{ language: 'Français', rpg: 'Cypher System', timezone: BERLIN, mature: true },
    description:
      'Paris, 1921. Un médium disparaît entre deux gares, et chacun de vous a payé pour sa dernière séance. Enquête noire, rythme calme.',
  },
  {
    ...{ name: 'Star Post', host: 'Priya', players: 1, picture: 'skyship', playerSlots: 4, newPlayers: true },
    ...{ rpg: 'Free Spacer', timezone: LONDON },
    description:
      'You deliver parcels to the edge of the known sky. Today one of them is ticking, and another one hums back. Light, quick and full of odd customers.',
  },
  {
    ...{ name: 'Winter at Karr Keep', host: 'Nils', players: 2, picture: 'tower', playerSlots: 4 },
    ...{ rpg: 'Basic Fantasy RPG', timezone: BERLIN, mature: true },
    description:
      'Eighteen soldiers, food for ten weeks, and the passes close tomorrow. Somebody lets the fires go out at night. A slow, cold siege story with hard choices. One post a day is plenty.',
  },
  {
    ...{ name: 'Les Lanternes de Brume', host: 'Greta', picture: 'woods', playerSlots: 4 },
    ...{ language: 'Français', timezone: BERLIN, newPlayers: true },
    description:
      'Chaque automne, le village allume cent lanternes pour que la brume ne se souvienne pas de lui. Cette année, il en manque une. Enquête et folklore, débutants bienvenus.',
  },
  {
    ...{ name: 'Table Talk', host: 'Omar', players: 4, type: 'chat', playerSlots: 9 },
    description:
      'A room between sessions: dice luck, character ideas, recipes for game night. Come as you are, leave politics at the door.',
  },
  {
    ...{ name: 'Nachtzug nach Norden', host: 'Freya', players: 1, picture: 'campfire', playerSlots: 3 },
    ...{ language: 'Deutsch', rpg: 'Fate: Core Edition', timezone: BERLIN },
    description:
      'Der letzte Zug vor dem Schneesturm. Elf Fahrgäste, zehn Fahrkarten, und der Schaffner hat keinen Schatten. Wir schreiben abends, zwei bis drei Beiträge die Woche.',
  },
  {
    ...{ name: 'Rust and Radio', host: 'Lucas', players: 3, picture: 'skyship', playerSlots: 5 },
    ...{ rpg: 'Savage Worlds', timezone: NEW_YORK, mature: true },
    description:
      'The old satellites still broadcast weather for cities that are gone. You fly a patched-up airship from signal to signal and trade what you find. Scavenging, repairs, bad decisions.',
  },
  {
    ...{ name: 'A Casa da Serra', host: 'Lucas', picture: 'woods', playerSlots: 4 },
    ...{ language: 'Português (Brasil)', rpg: 'Kids on Bikes', timezone: SAO_PAULO, newPlayers: true },
    description:
      'Férias de julho de 1987, cinco bicicletas e uma casa que não aparece em nenhum mapa. Mistério leve, muita conversa, ótimo para quem nunca jogou.',
  },
  {
    ...{ name: 'Tea with the Oni', host: 'Keiko', players: 2, picture: 'campfire', playerSlots: 3 },
    ...{ language: 'English', newPlayers: true },
    description:
      'You run the last tea house on a mountain road. Your guests are tired travellers, and some of them have horns. Gentle stories, almost no fighting, rules explained as we go.',
  },
  {
    ...{ name: 'El faro de las mareas', host: 'Tomás', players: 1, picture: 'tower', playerSlots: 4 },
    ...{ language: 'Español', rpg: 'Dungeon World', timezone: '(UTC-03:00) Buenos Aires', newPlayers: true },
    description:
      'El farero apagó la luz por primera vez en cuarenta años, y ahora el mar devuelve barcos que nadie recuerda. Aventura costera con misterio. Principiantes bienvenidos.',
  },
  {
    ...{ name: 'Thursday Voice Table', host: 'Omar', players: 3, type: 'invite', playerSlots: 5 },
    ...{ rpg: 'Cypher System', timezone: LONDON },
    description:
      'We play by voice on Thursday evenings and use this chat for everything between. Two seats are free. Ask, and I send you the address of the room.',
  },
  {
    ...{ name: 'The Long Orbit', host: 'Adaeze', players: 2, picture: 'skyship', playerSlots: 4 },
    ...{ rpg: 'Classic Traveller', timezone: LONDON },
    description:
      'A cargo run that takes nine years outside and four months aboard. Every port has grown older when you return. Character drama, trade and a passenger who is not on the list.',
  },
  {
    ...{ name: 'Cinders of Ostmark', host: 'Jonas', players: 4, picture: 'dragon', playerSlots: 6 },
    ...{ rpg: 'Basic Fantasy RPG', timezone: BERLIN },
    description:
      'The dragon is dead. Seven kingdoms now want its hoard, its bones and its mountain, and you hold the only key. Classic adventure with maps, riddles and fair fights.',
  },
  {
    ...{ name: 'Small Gods, Big Soup', host: 'Keiko', type: 'rpg', playerSlots: 5, newPlayers: true },
    ...{ rpg: 'Risus Space Opera', timezone: LOS_ANGELES },
    description:
      'You are minor gods of things nobody prays to: left socks, lukewarm soup, the third-best chair. This week somebody did. A short, silly campaign of about a month.',
  },
  {
    ...{ name: 'Hollow Wood', host: 'Freya', players: 2, picture: 'woods', playerSlots: 4 },
    ...{ rpg: 'Ironsworn', timezone: BERLIN, newPlayers: true },
    description:
      'The trees have moved closer again. You are the wardens of the last village on the road: keep the lamps burning, find out who cuts the rope bridges, and never answer when the wood calls your name.',
  },
  {
    ...{ name: 'Ash & Velvet', host: 'Greta', players: 3, type: 'rpg', picture: 'tower', playerSlots: 4 },
    ...{ rpg: 'Blades in the Dark', timezone: LONDON, mature: true },
    description:
      'A crew of thieves, a masked ball, a city that runs on secrets. We plan little and flash back often. Expect crime, ghosts and people who lie to each other beautifully.',
  },
  {
    ...{ name: 'First Steps', host: 'Mira', players: 1, picture: 'campfire', playerSlots: 5 },
    ...{ newPlayers: true, timezone: LONDON },
    description:
      'Never played before? This table is for you. We make a character together in ten minutes, roll the first dice in the next ten, and finish a small adventure within two weeks. Every question is welcome.',
  },
  {
    ...{ name: 'The Sunken Crown', host: 'Mira', players: 3, picture: 'sunken-crown', playerSlots: 5 },
    ...{ rpg: 'Dungeon World', timezone: BERLIN, newPlayers: true },
    description:
      'Once in a lifetime the tide runs out far enough to bare the drowned city. You have one night, a borrowed boat and a ferryman who knows too much. Exploration, old magic and a little dread.',
  },
];
