/** What features read: the records that the server stores, and the rows that only this device has. */
import type { ChatStatus, ChatType } from '../../core/chatEnums';
import type { MessageChangeType, MessageStatus, SystemType } from '../../core/constants';
import type { UserCampaignStatus } from '../../core/fields';
import type { Stored } from '../../core/records';
import type { MessageMediaType, MessageRead, MessageType } from './messages';

export type * from '../../core/records';

export type Chat = Stored & {
  name?: string;
  type: ChatType;
  status: ChatStatus;
  userStatus?: UserCampaignStatus;
  unread?: number;
  lookingForPlayers?: boolean;
  lastActivityAt?: Date;
  /** Of a join request. */
  campaignId?: string;
};

export type LocalMessage = Stored & {
  campaignId: string;
  seq: number;
  status: MessageStatus;
  read?: MessageRead;
  type?: MessageType;
  sTime?: Date;
  changedAt?: Date;
  system?: SystemType;
  /** Without markup but for the server's dice rolls; deciphered. */
  text?: string;
  origText?: string;
  player?: string;
  character?: string;
  dice?: boolean;
  media?: string;
  mediaType?: MessageMediaType;
  image?: string;
  change?: MessageChangeType;
  adminRemoved?: boolean;
  tutorial?: string;
  targetPlayer?: { id?: string; name?: string };
  /** When the server last wrote the copy that this row was made from, in its milliseconds; none before the first. */
  serverAt?: number;
  /** What a pending change sends. */
  serverData?: Record<string, unknown>;
  /** Shown before it is stored; no stored row has it. */
  isUnderway?: true;
  /** What was there before a pending edit or deletion. */
  previous?: { text?: string; character?: string; change?: MessageChangeType | null };
};
