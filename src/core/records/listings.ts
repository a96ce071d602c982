import type { AtjStatus, LfpType } from '../constants';
import type { Stored } from './stored';

/** A campaign's listing, under the campaign's id. */
export type Listing = Stored & {
  type?: LfpType;
  description?: string;
  language?: string;
  rpg?: string | null;
  timezone?: string | null;
  timezoneOffset?: number;
  playerSlots?: number;
  newPlayers?: boolean;
  mature?: boolean;
  enabled?: boolean;
  enabledAt?: Date;
  /** Starts the wait before the next listing. */
  disabledAt?: Date;
  /** Copies of what the campaign and its owner hold, as the rest. */
  name?: string;
  avatarUrl?: string;
  membersCount?: number;
  owner?: string;
  ownerCreatedAt?: Date;
  ownerAlignmentGe?: number;
  ownerAlignmentLc?: number;
};

export type JoinRequest = Stored & {
  /** Of the listing that was answered. */
  campaignId?: string;
  userId?: string;
  ownerId?: string;
  status?: AtjStatus;
  why?: string;
  reply?: string;
  replySystem?: string;
  askedAt?: Date;
  /** When the applicant acknowledged the answer or withdrew: starts the wait before the next request. */
  doneAt?: Date;
  /** The wait is over. */
  done?: boolean;
  /** The listing as it was when the user asked. */
  lfp?: Partial<Listing>;
};
