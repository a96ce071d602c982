import { LFP_BASE_FILTER, type StoredLfpFilter } from '../constants';
import { createAction, createSlice, on } from './slice';

// Three small slices that outlive a restart.

interface AuthState {
  /** Whether the signed-in user has a name and a confirmed e-mail address and is not banned; the auth gate keeps it. */
  userActive: boolean | null;
}

interface ZundState {
  /** Milliseconds since the epoch. */
  lastInterstitialShow: number | null;
}

const initialAuth: AuthState = { userActive: null };
const initialZund: ZundState = { lastInterstitialShow: null };

export const setUserActive = createAction('SET_USER_ACTIVE', (active: boolean | null) => active);
export const setLfpFilters = createAction('SET_LFP_FILTERS', (filters: StoredLfpFilter) => filters);
export const resetLfpFilters = createAction('RESET_LFP_FILTERS', () => undefined);
export const setLastInterstitialShow = createAction(
  'SET_LAST_INTERSITIAL_AD_SHOW', // spelt so wherever it is known
  (time: number | null) => time,
);

export const authReducer = createSlice(
  initialAuth,
  on(setUserActive, (_, userActive) => ({ userActive })),
);

export const lfpFiltersReducer = createSlice<StoredLfpFilter>(
  LFP_BASE_FILTER,
  on(setLfpFilters, (_, filters) => ({ ...filters })),
  on(resetLfpFilters, (): StoredLfpFilter => ({ ...LFP_BASE_FILTER })),
);

export const zundReducer = createSlice(
  initialZund,
  on(setLastInterstitialShow, (_, lastInterstitialShow) => ({ lastInterstitialShow })),
);
