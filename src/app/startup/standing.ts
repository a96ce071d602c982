import type { UserPrivate } from '../../data/app/records';
import { ROUTES } from '../navigation/routes';

export type Standing = 'banned' | 'unnamed' | 'unconfirmed' | 'active';

/** How far an account has come, by its private record. */
export const getStanding = (record?: UserPrivate): Standing => {
  if (record?.protected?.banned) return 'banned';
  if (!record?.username) return 'unnamed';
  return record.protected?.confirmedEmail ? 'active' : 'unconfirmed';
};

/** The screen on which an incomplete account goes on. */
export const SIGN_UP_STEPS: Partial<Record<Standing, string>> = {
  unnamed: ROUTES.AUTH_INITIAL_SETUP,
  unconfirmed: ROUTES.AUTH_VERIFY_EMAIL,
};
