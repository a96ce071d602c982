import type { Translate } from '../../i18n';

/** Begins the list of languages and that of game systems. */
const OTHER = 'Other (Specify in Description)';

/** The first is stored with a Latin first letter, by which nobody would search for it. */
const OWN_NAMES: Partial<Record<string, string>> = {
  Pусский: 'Русский',
  Indonesian: 'Bahasa Indonesia',
  ελληνικά: 'Ελληνικά',
};

/** The best known game stands misspelt in the list. */
export const FAMOUS = 'Dungeon & Dragons (D&D)';

export const getOwnName = (stored: string) =>
  OWN_NAMES[stored] ?? stored.replace(FAMOUS, 'Dungeons & Dragons (D&D)');

/** The language or game system of a listing as people read it: the listing keeps the name of the list. */
export const getChoiceName = (stored: string, t: Translate) =>
  stored === OTHER ? t('client:lookingForPlayers.fields.other') : getOwnName(stored);
