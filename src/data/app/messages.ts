/** The messages on this device. What their fields hold: see `LocalMessage`. */
import { getSyncTimestamp } from '../../core/clock';
import { MESSAGE_STATUS } from '../../core/constants';
import { MESSAGES } from '../../core/paths';
import type { DocData } from '../db/doc';
import { deviceDb } from './databases';
import type { LocalMessage } from './records';

export { MESSAGE_STATUS };

// Rows on devices hold these numbers.

/** DICE is a roll of former versions: those of today stand in the text of a message of any type. */
export const MESSAGE_TYPES = { SYSTEM: 0, PLAYER: 1, CHARACTER: 2, DICE: 3 } as const;
export type MessageType = (typeof MESSAGE_TYPES)[keyof typeof MESSAGE_TYPES];

export const MESSAGE_READ = { UNREAD: 0, READ: 1 } as const;
export type MessageRead = (typeof MESSAGE_READ)[keyof typeof MESSAGE_READ];

export const MESSAGE_MEDIA_TYPES = { IMAGE: 0, VIDEO: 1, GIF: 2, DOCUMENT: 3 } as const;
export type MessageMediaType = (typeof MESSAGE_MEDIA_TYPES)[keyof typeof MESSAGE_MEDIA_TYPES];

/** Who writes a pending row says himself when it changed, a synced one has the server's time. */
const stampChange = (data: DocData) => {
  const { status } = data;
  if (status && status !== MESSAGE_STATUS.SYNC) data.changedAt = getSyncTimestamp();
  return data;
};

export const fsMessages = deviceDb.collection<LocalMessage>(MESSAGES, stampChange);
