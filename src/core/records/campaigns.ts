import type { MUTE_FOREVER, SystemType } from '../constants';
import type { CampaignLocalStatus, UserCampaignStatus } from '../fields';
import type { Flags, Stored } from './stored';

export type Macro = { name: string; value: string };

/** What a campaign says of one of its characters. */
export type CampaignCharacter = {
  name?: string;
  /** An index into `CHAR_COLORS` or a colour. */
  color?: number | string;
  avatarUrl?: string;
  /** No players: an NPC. */
  players?: Flags;
  deleted?: boolean;
};

/** A private chat is one too. */
export type Campaign = Stored & {
  name?: string;
  description?: string;
  avatarUrl?: string;
  owner?: string;
  GM?: string | Flags;
  coGMs?: Flags;
  /** Every member, the owner included. */
  membersArray?: string[];
  membersCount?: number;
  contact?: boolean;
  characters?: Record<string, CampaignCharacter>;
  macros?: Record<string, Macro>;
  /** A text that stands above the chat; empty once it was cleared. */
  pinned?: string;
  inviteId?: string;
  dontAllowCopying?: boolean;
  protected?: {
    /** The step of a tutorial; absent in ordinary campaigns. */
    tutorial?: string;
    /** The public code, shown after "#". */
    code?: string;
    copyFrom?: { campaignId?: string; originalId?: string; deepCount?: number };
    clearedAt?: Date;
    scheduledClearAt?: Date;
  };
  /** Of this device, as the next. */
  localStatus?: CampaignLocalStatus;
  lastActiveAt?: Date;
};

/** What people write into a campaign themselves. The server's table names the right that each field needs. */
export type CampaignField = 'name' | 'description' | 'avatarUrl' | 'pinned' | 'dontAllowCopying';

/** A user's own record of a campaign. */
export type UserCampaign = Stored & {
  userStatus?: UserCampaignStatus;
  userStatusAt?: Date;
  /** The time until which, or for good. */
  muted?: Date | typeof MUTE_FOREVER;
  macros?: Record<string, Macro>;
  /** Sender codes, the newest first. */
  lastNPCs?: string[];
  favoriteChars?: Flags;
  mainChar?: string;
  /** The filters of the characters list that are on. */
  charactersFilters?: Flags;
  disableTextFormatting?: boolean;
  showRollResult?: boolean;
  showCharacterInitials?: boolean;
  showCharacterName?: boolean;
  showOnlyFavoriteChars?: boolean;
  hidePlayerNameOnChat?: boolean;
  protected?: {
    /** The first message that the user may read; absent: 1. */
    initialSeq?: number;
    /** Of a campaign that the user has left: when, how, and the campaign as it was then. */
    removedAt?: Date;
    removedType?: SystemType;
    campaign?: Campaign;
  };
};

/** What a member has read and when they typed last. */
export type MemberData = { seq?: number; lt?: number };

/** An invitation link. Only who made it may read it. */
export type Invite = Stored & { userId?: string; campaignId?: string; code?: string; url?: string };
