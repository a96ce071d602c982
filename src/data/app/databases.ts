/** The app's two local databases. Neither opens its file before it is first used. */
import { MESSAGE_STATUS } from '../../core/constants';
import { createDb } from '../db/createDb';
import { type FieldType, MODE } from '../db/vocabulary';
import type { Mappings } from '../local/fieldMappings';

const plain = (name: string, type: FieldType) => ({ name, type });
const indexed = (name: string, type: FieldType) => ({ name, type, isIndexed: true });

// A field's place among those of its kind is its column in the files on devices: add new ones at the end, drop none.

const DEVICE_MAPPINGS: Mappings = {
  chats: [
    indexed('name', 'string'),
    indexed('type', 'number'),
    indexed('unread', 'number'),
    indexed('lookingForPlayers', 'boolean'),
    indexed('status', 'number'),
    indexed('userStatus', 'number'),
    indexed('lastActivityAt', 'date'),
    indexed('extra', 'string'),
  ],
  messages: [
    indexed('campaignId', 'string'),
    plain('text', 'string'),
    plain('origText', 'string'),
    plain('character', 'string'),
    plain('player', 'string'),
    plain('media', 'string'),
    indexed('mediaType', 'number'),
    indexed('type', 'number'),
    indexed('changedAt', 'date'),
    indexed('seq', 'number'),
    indexed('status', 'number'),
    indexed('read', 'number'),
    plain('system', 'string'),
  ],
  campaigns: [
    indexed('lastActiveAt', 'date'),
    indexed('localStatus', 'number'),
    indexed('membersArray', 'json'),
    indexed('contact', 'boolean'),
  ],
  deletedCampaigns: [indexed('name', 'string')],
};

const SYNC_MAPPINGS: Mappings = {
  campaigns: [
    plain('name', 'string'),
    indexed('localStatus', 'number'),
    indexed('membersArray', 'json'),
    indexed('contact', 'boolean'),
  ],
  'campaigns/*/characters': [],
  'campaigns/*/membersPrivate': [],
  'campaigns/*/sheetTemplates': [],
  lookingForPlayers: [plain('name', 'string'), indexed('owner', 'string'), indexed('enabled', 'boolean')],
  askingToJoin: [indexed('campaignId', 'string'), indexed('status', 'string')],
  'users/*/campaignsStatus': [],
  'users/*/contacts': [plain('protected.blocked', 'string'), plain('protected.blockedMe', 'string')],
};

/** What exists on this device alone: the chat list, the messages, drafts. */
export const createDeviceDb = (name = 'zund_local') =>
  createDb({
    name,
    dbMode: MODE.OFFLINE_ONLY,
    mappings: DEVICE_MAPPINGS,
    indexes: {
      messages: [
        ['campaignId', 'seq'],
        // The newest sent, pending or failed message of a chat.
        ['campaignId', 'status', 'seq'],
        // What is unread in a chat.
        ['campaignId', 'read', 'status'],
        // What has changed since the chat was opened.
        ['campaignId', 'changedAt'],
      ],
    },
    // The rest comes back from the cloud.
    rescue: {
      messages: ({ status }) => status === MESSAGE_STATUS.PENDING || status === MESSAGE_STATUS.ERROR,
      chatData: () => true,
    },
  });

/** A copy of documents and records of the cloud, read also without a connection. */
const createSyncDb = (name = 'zund_sync') =>
  createDb({ name, dbMode: MODE.OFFLINE_READ, mappings: SYNC_MAPPINGS });

export const deviceDb = createDeviceDb();
export const syncDb = createSyncDb();
