import { FIELD_LIMITS, LARGEST_SHEET, MAX_VALUES } from '../../src/core/constants';
import { MAX_EXPANDED_LENGTH } from '../../src/messaging/text/substitution';
import type { Shape } from './shapes';

/**
 * Who may see and change what without a server operation. What is not listed here is closed to clients.
 * It is plain data: the rule files of a real project are made from it. Banned users go on reading all but `notBanned`, so
 * that the app can tell them, and may remove what is theirs, as it does when it signs them out; they write nothing but
 * `evenBanned`.
 */

/** The words in braces in a path are the ids that these conditions speak of. */
export type Who =
  | 'signedIn'
  /** {userId} */
  | 'self'
  /** Neither has blocked {userId} nor was blocked by them. */
  | 'unblocked'
  /** Is among the members of {campaignId}. */
  | 'member'
  /** The same, but in a private chat only while neither has blocked the other. */
  | 'unblockedMember'
  /** {userId}, who is or was a member of {campaignId}. */
  | 'ownMembership'
  /** May edit {characterId}: the campaign's game masters and the character's players. */
  | 'characterEditor'
  /** The document's list of this name holds the caller. */
  | { listedIn: string }
  /** One of the document's fields names the caller. With `orHas` everybody may read it once it has this field. */
  | { namedIn: string[]; orHas?: string };

export interface DocumentRule {
  path: string;
  read: Who;
  notBanned?: true;
  /** Also found by a query over all collections of this name, wherever they lie. */
  inGroup?: boolean;
  /** Documents that exist, never new ones. Each update must also stamp `_savedAt` with the server's time. */
  update?: {
    by: Who;
    fields: { readonly [name: string]: Shape };
    /** This field must hold the caller's id. */
    author?: string;
    /** What players may not edit on a sheet must stay as it is. */
    keepsLockedEntries?: boolean;
    /** The document may not grow beyond so many characters of JSON. */
    largest?: number;
  };
}

const ID: Shape = { text: 128 };
const FLAGS: Shape = { each: 'flag', most: 1000 };

/** What the data layer adds to every update. */
const META = { _savedAt: 'time', _updatedAt: 'time', updatedAt: 'time' } as const;

const MACRO: Shape = {
  fields: { name: { text: FIELD_LIMITS.MACRO_NAME }, value: { text: FIELD_LIMITS.MACRO_VALUE } },
};

/** Typed, or what a formula gave. */
const RESULT: Shape = { either: ['number', { text: MAX_EXPANDED_LENGTH }] };
const FORMULA: Shape = { text: FIELD_LIMITS.SHEET_FORMULA };
const SHEET_ENTRY: Shape = {
  fields: { value: RESULT, modifier: RESULT, formula: FORMULA, modFormula: FORMULA, default: 'flag' },
};

const typed = (length: number): Shape => ({ either: ['number', { text: length }] });
const INVENTORY_ITEM: Shape = {
  fields: {
    id: ID,
    name: { text: FIELD_LIMITS.INVENTORY_NAME },
    value: typed(FIELD_LIMITS.INVENTORY_VALUE),
    modifier: typed(FIELD_LIMITS.INVENTORY_MODIFIER),
    quantity: typed(FIELD_LIMITS.INVENTORY_VALUE),
    description: { text: FIELD_LIMITS.INVENTORY_DESCRIPTION },
  },
  neverNull: true,
};

export const DOCUMENT_RULES: DocumentRule[] = [
  { path: 'campaigns/{campaignId}', read: { listedIn: 'membersArray' } },
  {
    path: 'campaigns/{campaignId}/messages/{messageId}',
    read: { listedIn: 'to' },
    notBanned: true,
    inGroup: true,
  },
  { path: 'campaigns/{campaignId}/sheetTemplates/{templateId}', read: 'member' },
  {
    path: 'campaigns/{campaignId}/characters/{characterId}',
    read: 'member',
    update: {
      by: 'characterEditor',
      fields: {
        // Everybody in the campaign reads them, and every change of the template.
        sheet: { each: SHEET_ENTRY, most: 1000, neverNull: true },
        inventory: { each: INVENTORY_ITEM, most: 1000, neverNull: true },
        inventoryOrder: { list: ID, most: 1000 },
        _changeUserId: ID,
        ...META,
      },
      author: '_changeUserId',
      keepsLockedEntries: true,
      largest: LARGEST_SHEET,
    },
  },
  { path: 'campaigns/{campaignId}/characters/{characterId}/changes/{changeId}', read: 'member' },
  { path: 'invites/{inviteId}', read: { namedIn: ['userId'] } },
  // A listing that was switched off stays readable, a draft is its owner's alone.
  { path: 'lookingForPlayers/{campaignId}', read: { namedIn: ['owner'], orHas: 'enabledAt' } },
  { path: 'askingToJoin/{requestId}', read: { namedIn: ['userId', 'ownerId'] } },
  {
    path: 'users/{userId}/campaigns/{campaignId}',
    read: 'self',
    update: {
      by: 'self',
      fields: {
        userStatus: 'number',
        userStatusAt: 'time',
        macros: { each: MACRO, most: MAX_VALUES.MACROS },
        lastNPCs: { list: { text: 128 }, most: MAX_VALUES.NAMED_CHARS_PER_CAMPAIGN },
        favoriteChars: FLAGS,
        charactersFilters: FLAGS,
        showOnlyFavoriteChars: 'flag',
        showCharacterName: 'flag',
        showCharacterInitials: 'flag',
        disableTextFormatting: 'flag',
        showRollResult: 'flag',
        hidePlayerNameOnChat: 'flag',
        ...META,
      },
    },
  },
  { path: 'users/{userId}/contacts/{contactId}', read: 'self' },
  { path: 'users/{userId}/activity/{activityId}', read: 'self' },
];

export interface NodeRule {
  path: string;
  /** Holds for everything below too. */
  read?: Who;
  /** The node may always be removed by the same people. */
  write?: { by: Who; value: Shape; evenBanned?: true };
}

/** A language, a version or the name of a platform. */
const SHORT: Shape = { text: 100 };

export const NODE_RULES: NodeRule[] = [
  { path: 'users/{userId}', read: 'signedIn' },
  {
    path: 'usersStatus/{userId}',
    read: 'unblocked',
    write: { by: 'self', value: { fields: { o: 'flag', lo: 'number' } }, evenBanned: true },
  },
  { path: 'usersPrivate/{userId}', read: 'self' },
  { path: 'usersPrivate/{userId}/locale', write: { by: 'self', value: SHORT } },
  { path: 'usersPrivate/{userId}/version', write: { by: 'self', value: SHORT } },
  { path: 'usersPrivate/{userId}/lastWhatsNew2Ed', write: { by: 'self', value: SHORT } },
  { path: 'usersPrivate/{userId}/tokens/{token}', write: { by: 'self', value: 'flag' } },
  { path: 'usersNotif/{userId}', read: 'self' },
  { path: 'usersNotif/{userId}/campaigns/{campaignId}/u', write: { by: 'self', value: 'number' } },
  { path: 'usersDevices/{userId}', read: 'self' },
  {
    path: 'usersDevices/{userId}/{deviceId}',
    write: {
      by: 'self',
      value: { fields: { t: { text: 4096 }, at: 'number', p: SHORT, v: SHORT, b: SHORT } },
    },
  },
  { path: 'deviceUsers/{deviceId}/{userId}', write: { by: 'self', value: 'number' } },
  { path: 'usersGuides/{userId}', read: 'self' },
  { path: 'usersGuides/{userId}/{guide}', write: { by: 'self', value: 'number' } },
  { path: 'campaigns/{campaignId}/membersData', read: 'unblockedMember' },
  {
    // Marking all as read also writes to the chats that the user has left.
    path: 'campaigns/{campaignId}/membersData/{userId}',
    read: 'ownMembership',
    write: { by: 'ownMembership', value: { fields: { seq: 'number', lt: 'number' } } },
  },
  { path: 'patronsObj', read: 'signedIn' },
  { path: 'zund/alignment', read: 'signedIn' },
];

/** Who may ask for a stored picture by its path. Its link opens it for everybody; only the server writes one. */
export const FILE_READERS = 'signedIn' satisfies Who;
