/**
 * What the records hold that features read. The server has checked them when it stored them; any field may be missing,
 * and fields that are not named here come as `unknown`. Field names as constants: `src/core/fields`.
 */
import type { ChatStatus, ChatType } from '../../core/chatEnums';
import type {
  AtjStatus,
  LfpType,
  MESSAGE_STATUS,
  MessageChangeType,
  MUTE_FOREVER,
  SystemType,
} from '../../core/constants';
import type { CampaignLocalStatus, UserCampaignStatus } from '../../core/fields';
import type { DocRecord } from '../refs/types';
import type { MessageMediaType, MessageRead, MessageType } from './messages';

type Flags = Record<string, boolean>;

export interface Macro {
  name: string;
  value: string;
}

/** What a campaign says of one of its characters. */
export interface CampaignCharacter {
  name?: string;
  /** An index into `CHAR_COLORS` or a colour. */
  color?: number | string;
  avatarUrl?: string;
  /** No players: an NPC. */
  players?: Flags;
  deleted?: boolean;
}

/** A private chat is one too. */
export interface Campaign extends DocRecord {
  name?: string;
  description?: string;
  avatarUrl?: string;
  owner?: string;
  GM?: string | Flags;
  coGMs?: Flags;
  membersArray?: string[];
  membersCount?: number;
  contact?: boolean;
  characters?: Record<string, CampaignCharacter>;
  macros?: Record<string, Macro>;
  inviteId?: string;
  dontAllowCopying?: boolean;
  protected?: { tutorial?: string; code?: string };
  /** Of this device, as the next. */
  localStatus?: CampaignLocalStatus;
  lastActiveAt?: Date;
}

/** A user's own record of a campaign. */
export interface UserCampaign extends DocRecord {
  userStatus?: UserCampaignStatus;
  userStatusAt?: Date;
  muted?: Date | typeof MUTE_FOREVER;
  macros?: Record<string, Macro>;
  /** Sender codes, the newest first. */
  lastNPCs?: string[];
  favoriteChars?: Flags;
  mainChar?: string;
  disableTextFormatting?: boolean;
  showRollResult?: boolean;
  showCharacterInitials?: boolean;
  showCharacterName?: boolean;
  showOnlyFavoriteChars?: boolean;
  hidePlayerNameOnChat?: boolean;
  /** Of a campaign that the user has left: when, how, and the campaign as it was then. */
  protected?: { initialSeq?: number; removedAt?: Date; removedType?: string; campaign?: Campaign };
}

export interface Chat extends DocRecord {
  name?: string;
  type: ChatType;
  status: ChatStatus;
  userStatus?: UserCampaignStatus;
  lookingForPlayers?: boolean;
  lastActivityAt?: Date;
  /** Of a join request. */
  campaignId?: string;
}

export interface LocalMessage extends DocRecord {
  campaignId: string;
  seq: number;
  status: (typeof MESSAGE_STATUS)[keyof typeof MESSAGE_STATUS];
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
  /** What was there before a pending edit or deletion. */
  previous?: { text?: string; character?: string; change?: MessageChangeType | null };
}

/** The public profile. */
export interface User extends DocRecord {
  name?: string;
  avatarUrl?: string;
  deleted?: boolean;
  protected?: {
    alignment?: { lc?: number; ge?: number };
    banned?: boolean;
    warrior?: boolean;
    hideSword?: boolean;
    mobileConfirmed?: boolean;
    legalAge?: boolean;
  };
}

/** What only the user sees. */
export interface UserPrivate extends DocRecord {
  username?: string;
  usernameDisplay?: string;
  locale?: string;
  protected?: {
    banned?: boolean;
    confirmedEmail?: boolean;
    hideAds?: boolean;
    mobileConfirmed?: boolean;
    translator?: boolean;
  };
}

export interface Presence extends DocRecord {
  /** Is online. */
  o?: boolean;
  /** Last change of it, server time in milliseconds. */
  lo?: number;
}

export interface Contact extends DocRecord {
  /** Texts or times while somebody is blocked. */
  protected?: { blocked?: unknown; blockedMe?: unknown };
}

export interface Listing extends DocRecord {
  name?: string;
  avatarUrl?: string;
  owner?: string;
  enabled?: boolean;
  enabledAt?: Date;
  disabledAt?: Date;
  type?: LfpType;
  rpg?: string;
  playerSlots?: number;
  membersCount?: number;
  language?: string;
  description?: string;
  timezone?: string;
  timezoneOffset?: number;
  mature?: boolean;
  newPlayers?: boolean;
}

export interface JoinRequest extends DocRecord {
  campaignId?: string;
  userId?: string;
  ownerId?: string;
  status?: AtjStatus;
  why?: string;
  reply?: string;
  askedAt?: Date;
  doneAt?: Date;
  /** The listing as it was when the user asked. */
  lfp?: Partial<Listing>;
}
