import { MAX_VALUES } from '../../src/core/constants';

/**
 * Who may see and change what without a server operation. What is not listed here is closed to clients.
 * It is plain data: the rule files of a real project are made from it. Banned users go on reading, so that the app can
 * tell them, and may remove what is theirs, as it does when it signs them out; they write nothing but `evenBanned`.
 */

/** The words in braces in a path are the ids that these conditions speak of. */
export type Who =
  | 'signedIn'
  /** {userId} */
  | 'self'
  /** Is among the members of {campaignId}. */
  | 'member'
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
  /** Also found by a query over all collections of this name, wherever they lie. */
  inGroup?: boolean;
  /** Documents that exist, never new ones. Each update must also stamp `_savedAt` with the server's time. */
  update?: {
    by: Who;
    fields: string[];
    /** This field must hold the caller's id. */
    author?: string;
    /** What players may not edit on a sheet must stay as it is. */
    keepsLockedEntries?: boolean;
    /** Maps that may not grow beyond so many entries. */
    mostEntries?: Record<string, number>;
  };
}

/** What the data layer adds to every update. */
const META = ['_savedAt', '_updatedAt', 'updatedAt'];

export const DOCUMENT_RULES: DocumentRule[] = [
  { path: 'campaigns/{campaignId}', read: { listedIn: 'membersArray' } },
  { path: 'campaigns/{campaignId}/messages/{messageId}', read: { listedIn: 'to' }, inGroup: true },
  { path: 'campaigns/{campaignId}/sheetTemplates/{templateId}', read: 'member' },
  {
    path: 'campaigns/{campaignId}/characters/{characterId}',
    read: 'member',
    update: {
      by: 'characterEditor',
      fields: ['sheet', 'inventory', 'inventoryOrder', '_changeUserId', ...META],
      author: '_changeUserId',
      keepsLockedEntries: true,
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
      fields: [
        'userStatus',
        'userStatusAt',
        'macros',
        'lastNPCs',
        'favoriteChars',
        'charactersFilters',
        'showOnlyFavoriteChars',
        'showCharacterName',
        'showCharacterInitials',
        'disableTextFormatting',
        'showRollResult',
        'hidePlayerNameOnChat',
        ...META,
      ],
      mostEntries: { macros: MAX_VALUES.MACROS },
    },
  },
  { path: 'users/{userId}/contacts/{contactId}', read: 'self' },
  { path: 'users/{userId}/activity/{activityId}', read: 'self' },
];

export type Shape = 'text' | 'number' | 'flag' | { [key: string]: Shape };

export interface NodeRule {
  path: string;
  /** Holds for everything below too. */
  read?: Who;
  /** The node may always be removed by the same people. */
  write?: { by: Who; value: Shape; evenBanned?: true };
}

export const NODE_RULES: NodeRule[] = [
  { path: 'users/{userId}', read: 'signedIn' },
  {
    path: 'usersStatus/{userId}',
    read: 'signedIn',
    write: { by: 'self', value: { o: 'flag', lo: 'number' }, evenBanned: true },
  },
  { path: 'usersPrivate/{userId}', read: 'self' },
  { path: 'usersPrivate/{userId}/locale', write: { by: 'self', value: 'text' } },
  { path: 'usersPrivate/{userId}/version', write: { by: 'self', value: 'text' } },
  { path: 'usersPrivate/{userId}/lastWhatsNew2Ed', write: { by: 'self', value: 'text' } },
  { path: 'usersPrivate/{userId}/tokens/{token}', write: { by: 'self', value: 'flag' } },
  { path: 'usersNotif/{userId}', read: 'self' },
  { path: 'usersNotif/{userId}/campaigns/{campaignId}/u', write: { by: 'self', value: 'number' } },
  { path: 'usersDevices/{userId}', read: 'self' },
  {
    path: 'usersDevices/{userId}/{deviceId}',
    write: { by: 'self', value: { t: 'text', at: 'number', p: 'text', v: 'text', b: 'text' } },
  },
  { path: 'usersGuides/{userId}', read: 'self' },
  { path: 'usersGuides/{userId}/{guide}', write: { by: 'self', value: 'number' } },
  { path: 'campaigns/{campaignId}/membersData', read: 'member' },
  {
    // Marking all as read also writes to the chats that the user has left.
    path: 'campaigns/{campaignId}/membersData/{userId}',
    read: 'ownMembership',
    write: { by: 'ownMembership', value: { seq: 'number', lt: 'number' } },
  },
  { path: 'patronsObj', read: 'signedIn' },
  { path: 'zund/alignment', read: 'signedIn' },
];
