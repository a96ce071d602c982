import type { ModerationAction, PrivacyPrivateMessages, ReportContext } from '../constants';
import type { Flags, Keyed, Stored } from './stored';

export type AlignmentPoints = { lc?: number; ge?: number };

/** The public profile. */
export type User = Keyed & {
  name?: string;
  avatarUrl?: string;
  deleted?: boolean;
  privacy?: { privateMessages?: PrivacyPrivateMessages };
  protected?: {
    /** Each from -100 to 100. */
    alignment?: AlignmentPoints;
    banned?: boolean;
    beta?: boolean;
    /** The public code, shown after "#". */
    code?: string;
    /** In milliseconds. */
    createdAt?: number;
    legalAge?: boolean;
    mobileConfirmed?: boolean;
    /** A supporter. */
    warrior?: boolean;
    hideSword?: boolean;
  };
};

/** How a supporter wants to be shown. */
export type Patreon = {
  /** Not in the supporters list. */
  h?: boolean;
  /** No badge beside the name. */
  hs?: boolean;
  /** The name in the list. */
  n?: string;
  t?: number;
};

/** What only the user sees. Times are in milliseconds. */
export type UserPrivate = Keyed & {
  username?: string;
  /** As it was typed. */
  usernameDisplay?: string;
  locale?: string;
  /** The newest version that the user has run. */
  version?: string;
  lastWhatsNew2Ed?: string;
  patreon?: Patreon;
  /** Push tokens. */
  tokens?: Flags;
  protected?: {
    adReward?: { hideAdsUntil?: number };
    banLFPUntil?: number;
    banned?: boolean;
    confirmedEmail?: boolean;
    hideAds?: boolean;
    mobileConfirmed?: boolean;
    mobileConfirmedAt?: number;
    mobileRemovedAt?: number;
    patreonId?: string;
    translator?: boolean;
  };
};

export type Presence = Keyed & {
  /** Is online. */
  o?: boolean;
  /** Last change of it, server time in milliseconds. */
  lo?: number;
};

/** What the user's devices are told, and how. */
export type UserNotif = Keyed & {
  notif?: {
    /** Pushes are on. */
    p?: boolean;
    /** Only the last push of each chat stays. */
    c?: boolean;
    /** The count on the app's icon, as the device last sent it. */
    b?: number;
  };
  campaigns?: Record<string, { u?: number }>;
};

export type Contact = Stored & {
  /** Texts or times while somebody is blocked. */
  protected?: { blocked?: unknown; blockedMe?: unknown };
};

/** A warning or a decision of the moderators. */
export type Activity = Stored & {
  command?: ModerationAction;
  context?: ReportContext;
  message?: string;
  unread?: boolean;
  type?: string;
  alignmentChange?: AlignmentPoints;
  /** What it was about. */
  data?: { campaign?: { name?: string }; lfp?: { name?: string }; campaignName?: string };
};
