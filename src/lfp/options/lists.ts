import { LFP_LANGUAGES } from '../../messaging/listings/options/languages';
import { RPG_SYSTEMS } from '../../messaging/listings/options/systems';
import { TIMEZONE_TABLE, type TimeZone } from '../../messaging/listings/options/timeZones';

const fromName = (name: string) => ({ title: name, key: name });
const describe = ({ text, value, abbr }: TimeZone) => ({ title: text, description: `${value} (${abbr})` });

/** Stored with a Latin first letter, by which nobody would search for it. */
const toTitle = (language: string) => (language === 'Pусский' ? 'Русский' : language);
export const LANGUAGE_OPTIONS = LFP_LANGUAGES.map(key => ({ key, title: toTitle(key) }));
export const RPGS_OPTIONS = RPG_SYSTEMS.map(fromName);

/** For the filters, which keep the places of rows. */
export const TIMEZONES_OPTIONS = TIMEZONE_TABLE.map((zone, key) => ({ ...describe(zone), key }));
/** For a listing, which stores the text. */
export const TIMEZONES_FORM_OPTIONS = TIMEZONE_TABLE.map(zone => ({ ...describe(zone), key: zone.text }));
