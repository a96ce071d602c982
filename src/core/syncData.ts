import { useCallback, useLayoutEffect, useSyncExternalStore } from 'react';
import type { FoundListing } from './callables';
import type { ChatFilters, EditorProps, ImageViewerProps, SharedFormula, WorkingCopy } from './sharedValues';

// Values that several screens share during one run of the app; nothing is saved.

export const ROUTE_SELECTED_CAMPAIGN = 'ROUTE_SELECTED_CAMPAIGN';
/** See `useLoadingChatList`. */
export const LOADING_CHAT_LIST = 'LOADING_CHAT_LIST';
/** See `useLoadingJoinRequests`. */
export const LOADING_JOIN_REQUESTS = 'LOADING_JOIN_REQUESTS';
export const IS_ANY_DRAWER_OPEN = 'IS_ANY_DRAWER_OPEN';
/** How many pages say that they could not be drawn: what is chosen must not count on one that is there to follow. */
export const FAILED_PAGES = 'FAILED_PAGES';
export const CHAT_HAVE_FOCUS = 'CHAT_HAVE_FOCUS';
/** See `usePressedListing`. */
export const PRESSED_LISTING = 'PRESSED_LISTING';
export const ROUTE_NEW_NAMED_CHARACTER = 'ROUTE_NEW_NAMED_CHARACTER';
/** Per chat: see `getSendersBarKey`. */
export const SENDERS_BAR_CHARACTERS_SWITCHED = 'SENDERS_BAR_CHARACTERS_SWITCHED';
export const CHAT_FILTERS = 'CHAT_FILTERS';
export const ROUTE_FORMULA_FIELD_VALUE = 'ROUTE_FORMULA_FIELD_VALUE';
export const ROUTE_MACRO_VALUE = 'ROUTE_MACRO_VALUE';
/** Per campaign: see `getSheetTemplateKey`. */
export const ROUTE_SHEET_TEMPLATE_DATA = 'ROUTE_SHEET_TEMPLATE_DATA';
/** Per chat: see `getCanSendMessagesKey`. */
export const CAN_SEND_MESSAGES = 'CAN_SEND_MESSAGES';
export const IMAGE_VIEWER_PROPS = 'IMAGE_VIEWER_PROPS';
/** The chat that is being read live; per chat: see `getConsumingNewMessagesKey`. */
export const CONSUMING_NEW_MESSAGES = 'CONSUMING_NEW_MESSAGES';
export const IMAGE_SELECTED = 'IMAGE_SELECTED';
export const IMAGE_EDITOR_PROPS = 'IMAGE_EDITOR_PROPS';

export const getCanSendMessagesKey = (campaignId: string) => `${CAN_SEND_MESSAGES}_${campaignId}` as const;
export const getConsumingNewMessagesKey = (campaignId: string) =>
  `${CONSUMING_NEW_MESSAGES}-${campaignId}` as const;
export const getSendersBarKey = (campaignId: string) =>
  `${SENDERS_BAR_CHARACTERS_SWITCHED}.${campaignId}` as const;
export const getSheetTemplateKey = (campaignId: string) =>
  `${ROUTE_SHEET_TEMPLATE_DATA}.${campaignId}` as const;

/** What lies under each key. */
export interface SyncValues {
  [ROUTE_SELECTED_CAMPAIGN]: string | null | undefined;
  [LOADING_CHAT_LIST]: boolean;
  [LOADING_JOIN_REQUESTS]: boolean;
  [IS_ANY_DRAWER_OPEN]: boolean;
  [FAILED_PAGES]: number;
  [CHAT_HAVE_FOCUS]: boolean;
  [PRESSED_LISTING]: FoundListing;
  [ROUTE_NEW_NAMED_CHARACTER]: string;
  [CHAT_FILTERS]: ChatFilters;
  [ROUTE_FORMULA_FIELD_VALUE]: SharedFormula;
  [ROUTE_MACRO_VALUE]: string;
  [IMAGE_VIEWER_PROPS]: ImageViewerProps;
  [CONSUMING_NEW_MESSAGES]: string | null;
  [IMAGE_SELECTED]: string;
  [IMAGE_EDITOR_PROPS]: EditorProps & { filePath: string };
  [ofCampaign: ReturnType<typeof getCanSendMessagesKey>]: boolean;
  [ofCampaign: ReturnType<typeof getConsumingNewMessagesKey>]: boolean;
  [ofCampaign: ReturnType<typeof getSendersBarKey>]: boolean;
  [ofCampaign: ReturnType<typeof getSheetTemplateKey>]: WorkingCopy;
}
export type SyncKey = keyof SyncValues;

type Listener = (value: unknown) => void;

const values = new Map<SyncKey, unknown>();
/** What a key counts as while it is empty, for changes that build on the value before. */
const initialValues = new Map<SyncKey, unknown>();
const listeners = new Map<SyncKey, Set<Listener>>();

const notify = (key: SyncKey) => {
  const value = values.get(key);
  for (const listener of [...(listeners.get(key) ?? [])]) listener(value);
};

/** A cleared key gives undefined; null is a value like any other. */
export const getSyncData = <Key extends SyncKey>(key: Key) => values.get(key) as SyncValues[Key] | undefined;

const write = (key: SyncKey, value: unknown) => {
  values.set(key, value);
  notify(key);
};
export const setSyncData: <Key extends SyncKey>(key: Key, value: SyncValues[Key]) => void = write;

/** Listeners hear of it also when the key was empty. */
export const clearSyncData = (key: SyncKey) => {
  values.delete(key);
  notify(key);
};

/** For the logout: what one user chose must not reach the next. */
export const resetSyncData = () => {
  for (const key of [...values.keys()]) clearSyncData(key);
};

/** Calls back at every set and clear, and with `immediate` also at once; the returned function ends it. */
export const syncDataListener = <Key extends SyncKey>(
  key: Key,
  callback: (value: SyncValues[Key] | undefined) => void,
  immediate = false,
) => {
  const ofKey = listeners.get(key) ?? new Set();
  listeners.set(key, ofKey);
  // A wrapper of its own, so that one callback can listen twice.
  const listener: Listener = value => callback(value as SyncValues[Key] | undefined);
  ofKey.add(listener);
  if (immediate) callback(getSyncData(key));
  return () => void ofKey.delete(listener);
};

export const syncDataListenerOnce = <Key extends SyncKey>(
  key: Key,
  callback: (value: SyncValues[Key] | undefined) => void,
) => {
  const remove = syncDataListener(key, value => {
    remove();
    callback(value);
  });
  return remove;
};

type Change<T> = T | ((current: T) => T);
type SyncData<T, Shown> = readonly [value: Shown, set: (value: Change<T>) => void, clear: () => void];

/** The key's value, or the initial one while it has none, with a setter that also takes a function of the value. */
export function useSyncData<Key extends SyncKey>(
  key: Key,
  initialValue: SyncValues[Key],
): SyncData<SyncValues[Key], SyncValues[Key]>;
export function useSyncData<Key extends SyncKey>(
  key: Key,
): SyncData<SyncValues[Key] | undefined, SyncValues[Key] | undefined>;
export function useSyncData<T>(key: SyncKey, initialValue?: T): SyncData<T | undefined, T | undefined> {
  const subscribe = useCallback((changed: () => void) => syncDataListener(key, changed), [key]);
  const read = () => values.get(key) as T | undefined;
  const value = useSyncExternalStore(subscribe, read, read);

  useLayoutEffect(() => {
    if (initialValue !== undefined) initialValues.set(key, initialValue);
  }, [key, initialValue]);

  const set = useCallback(
    (change: Change<T | undefined>) => {
      const current = (values.has(key) ? values.get(key) : initialValues.get(key)) as T | undefined;
      write(key, typeof change === 'function' ? (change as (value?: T) => T)(current) : change);
    },
    [key],
  );
  const clear = useCallback(() => clearSyncData(key), [key]);

  return [value === undefined ? initialValue : value, set, clear];
}
