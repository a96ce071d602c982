import type { UserPrivate } from '../../data/app/records';

export type Standing = 'banned' | 'unnamed' | 'unconfirmed' | 'active';

/** How far an account has come, by its private record. */
export const getStanding = (record?: UserPrivate): Standing => {
  if (record?.protected?.banned) return 'banned';
  if (!record?.username) return 'unnamed';
  return record.protected?.confirmedEmail ? 'active' : 'unconfirmed';
};

/** The screen on which an incomplete account goes on. */
export const SIGN_UP_STEPS: { readonly [Step in Standing]?: 'AUTH_INITIAL_SETUP' | 'AUTH_VERIFY_EMAIL' } = {
  unnamed: 'AUTH_INITIAL_SETUP',
  unconfirmed: 'AUTH_VERIFY_EMAIL',
};
