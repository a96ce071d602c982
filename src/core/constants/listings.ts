import { LFP_FILTER_FIELDS } from '../fields';

export const LFP_TYPES = {
  RPG: 'rpg',
  INVITE: 'invite',
  CHAT: 'chat',
  ERP: 'erp',
} as const;
export type LfpType = (typeof LFP_TYPES)[keyof typeof LFP_TYPES];

export interface LfpFilter {
  types: LfpType[];
  language: string[];
  rpg: string[];
  timezoneOffset: number[];
  /** null: no choice. */
  newPlayers: boolean | null;
  mature: boolean | null;
  playerSlots: number;
}

/** As this device keeps it: the filters screen stores a tick for each type. */
export type StoredLfpFilter = Omit<LfpFilter, 'types'> & {
  types: readonly LfpType[] | Readonly<Partial<Record<LfpType, boolean>>>;
};

/** Shared by all who search: copy it before changing it. */
export const LFP_BASE_FILTER: LfpFilter = {
  [LFP_FILTER_FIELDS.TYPES]: [LFP_TYPES.RPG, LFP_TYPES.CHAT, LFP_TYPES.INVITE],
  [LFP_FILTER_FIELDS.LANGUAGE]: [],
  [LFP_FILTER_FIELDS.RPG]: [],
  [LFP_FILTER_FIELDS.TIMEZONE_OFFSET]: [],
  [LFP_FILTER_FIELDS.NEW_PLAYERS]: null,
  [LFP_FILTER_FIELDS.MATURE]: false,
  [LFP_FILTER_FIELDS.PLAYER_SLOTS]: 0,
};

/** The `status` of a join request (ATJ). */
export const ATJ_STATUS = {
  ASKED: 'ASKED',
  ACCEPTED: 'ACCEPTED',
  REJECTED: 'REJECTED',
  /** The applicant has seen the outcome. */
  ACKED: 'ACKED',
  /** Withdrawn by the applicant. */
  CANCELED: 'CANCELED',
  /** The listing went while the request was open. */
  UNLISTED: 'UNLISTED',
} as const;
export type AtjStatus = keyof typeof ATJ_STATUS;

/** Still open for the applicant: these count towards the limit. */
export const ATJ_PENDING_STATUS: readonly AtjStatus[] = [
  ATJ_STATUS.ASKED,
  ATJ_STATUS.ACCEPTED,
  ATJ_STATUS.REJECTED,
  ATJ_STATUS.UNLISTED,
];

export const ATJ_DONE_TYPE = { REGULAR: 'REGULAR', UNLISTED: 'UNLISTED', OTHER: 'OTHER' } as const;

/** In the order in which they are checked. */
export const CANT_ASK_TO_JOIN_REASONS = {
  OWNER: 'OWNER',
  PLAYER: 'PLAYER',
  MAX_REACHED: 'MAX_REACHED',
} as const;
export type CantAskToJoinReason = keyof typeof CANT_ASK_TO_JOIN_REASONS;

export const SEARCH_INDEXES = { LFP: 'lfp_campaign' } as const;
