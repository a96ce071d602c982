import { ERROR_CODES } from '../errorCodes';

// One frozen object for all readers: a new one at each drawing would redraw everything that gets it.
export const EMPTY_OBJECT: Readonly<Record<string, never>> = Object.freeze({});
export const EMPTY_ARRAY: readonly never[] = Object.freeze([]);

const LOADING = Object.freeze({ loading: true });
const loading = <T>(value: T) => Object.freeze([value, LOADING] as const);

/** What a live reader gives until its first value is there. */
export const LOADING_COLLECTION_DATA_RETURN = loading(EMPTY_ARRAY);
export const LOADING_COLLECTION_DATA_MAP_RETURN = loading(EMPTY_OBJECT);
export const LOADING_COLLECTION_COUNT_RETURN = loading(0);
export const LOADING_DOC_DATA_RETURN = loading(undefined);

const yearsFromNow = (years: number) => {
  const date = new Date();
  date.setFullYear(date.getFullYear() + years);
  return date;
};
/** Bounds of a date picker that is given none. */
export const MIN_DEFAULT_DATE_100_YEARS = yearsFromNow(-100);
export const MAX_DEFAULT_DATE_100_YEARS = yearsFromNow(100);

const DAY = 24 * 60 * 60;

/** How long a shared listener outlives its last subscriber. */
export const REF_CACHE_FIRESTORE_TIMEOUT_SECONDS = 120;
export const REF_CACHE_DATABASE_TIMEOUT_SECONDS = 120;
export const DEFAULT_CACHE_DURATION_SECONDS = DAY;
export const MAX_CACHE_DURATION_SECONDS = 30 * DAY;

/** The user's answer to the system's question about tracking by ads. */
export const TRACKING_STATUS = {
  UNAVAILABLE: 'unavailable',
  DENIED: 'denied',
  AUTHORIZED: 'authorized',
  RESTRICTED: 'restricted',
  NOT_DETERMINED: 'not-determined',
} as const;
export type TrackingStatus = (typeof TRACKING_STATUS)[keyof typeof TRACKING_STATUS];

/** Messages that tell of a network, an ad or a typing error and not of a fault. */
export const SENTRY_IGNORED_ERRORS: string[] = [
  'Network Error',
  'ResizeObserver loop limit exceeded',
  'ResizeObserver loop completed with undelivered notifications',
  'Request Error: No ad to show',
  'The Internet connection appears to be offline',
  'The index is not in the allowed range',
  'The request timed out',
  'The network connection was lost',
  ERROR_CODES.FIREBASE_AUTH_WRONG_PASSWORD,
  ERROR_CODES.FIREBASE_AUTH_USER_NOT_FOUND,
  ERROR_CODES.FIREBASE_AUTH_TOO_MANY_REQUESTS,
  ERROR_CODES.FIREBASE_AUTH_INVALID_EMAIL,
  ERROR_CODES.FIREBASE_AUTH_UNKNOWN,
  ERROR_CODES.FIREBASE_AUTH_EMAIL_ALREADY_IN_USE,
];
