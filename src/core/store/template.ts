import { TRACKING_STATUS, type TrackingStatus } from '../layout/defaults';
import { createAction, createSlice, on } from './slice';

interface TemplateState {
  user: { id?: string } | null | undefined;
  userId: string | null | undefined;
  /** null follows the device. */
  theme: 'LIGHT' | 'DARK' | null;
  timesyncOffset: number;
  locale: string | null;
  trackingStatus: TrackingStatus;
}

const initial: TemplateState = {
  user: null,
  userId: null,
  theme: null,
  timesyncOffset: 0,
  locale: null,
  trackingStatus: TRACKING_STATUS.NOT_DETERMINED,
};

export const setUser = createAction('TEMPLATE_SET_USER', (user?: TemplateState['user']) => user);
/** The action alone; `setUserId` of the store dispatches it. */
export const setUserIdAction = createAction('SET_USER_ID', (id?: string | null) => id);
export const setTheme = createAction('TEMPLATE_SET_THEME', (theme: TemplateState['theme']) => theme);
export const setTimesyncOffset = createAction('TEMPLATE_SET_TIMESYNC_OFFSET', (offset: number) => offset);
export const setLocale = createAction('TEMPLATE_SET_LOCALE', (locale: string | null) => locale);
export const setTrackingStatus = createAction('SET_TRACKING_STATUS', (status: TrackingStatus) => status);

export const templateReducer = createSlice(
  initial,
  on(setUser, (state, user) => ({ ...state, user, userId: user?.id })),
  on(setUserIdAction, (state, userId) => ({ ...state, userId })),
  on(setTheme, (state, theme) => ({ ...state, theme })),
  on(setTimesyncOffset, (state, timesyncOffset) => ({ ...state, timesyncOffset })),
  on(setLocale, (state, locale) => ({ ...state, locale })),
  on(setTrackingStatus, (state, trackingStatus) => ({ ...state, trackingStatus })),
);
