import { buildValues } from '../buildValues';

export const MAIN_COLOR = '#4729e2';

/** Empty when the build names no site. */
export const SITE_URL = buildValues.SITE_URL;
export const TERMS_URL = SITE_URL && `${SITE_URL}/terms`;

/** The path word of invitation links; the code follows it. */
export const DYNAMIC_LINKS = { INVITE_BY_LINK: 'inviteByLink' } as const;

export const ERROR_TEXT_SEPARATOR = '; ';

/** Who may write a user private messages; unset counts as everyone. */
export const PRIVACY_PRIVATE_MESSAGES = { EVERYONE: 'everyone', SAME_CAMPAIGNS: 'sameCampaigns' } as const;
export type PrivacyPrivateMessages = (typeof PRIVACY_PRIVATE_MESSAGES)[keyof typeof PRIVACY_PRIVATE_MESSAGES];

/** Keys of the remote configuration. */
export const REMOTE_CONFIG = {
  MUST_SHOW_ADS: 'MUST_SHOW_ADS',
  /** -1 turns them off; 0 or absent means 600. */
  ADS_INTERSTITIAL_FREQ_SEC: 'ADS_INTERSTITIAL_FREQ_SEC',
  REQUIRE_PHONE_TO_ENABLE_LFP: 'REQUIRE_PHONE_TO_ENABLE_LFP',
} as const;
