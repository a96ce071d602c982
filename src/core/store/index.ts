import { useCallback } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import type { StoreEnhancer } from 'redux';
import { storage } from '../../platform/storage';
import { isAndroid, isDebug, isWeb } from '../env';
import { type AppState, createAppStore, resetStoreAction } from './createAppStore';
import type { Action } from './slice';
import { setUserIdAction } from './template';

export { useDispatch, useSelector } from 'react-redux';
export * from './bundles';
export type { AppState } from './createAppStore';
export { resetStoreAction } from './createAppStore';
export * from './listSelector';
export * from './saved';
export * from './session';
export * from './template';

const getDevTools = () =>
  (globalThis as { __REDUX_DEVTOOLS_EXTENSION__?: () => StoreEnhancer }).__REDUX_DEVTOOLS_EXTENSION__?.();

export const { store, persistor, waitPersist } = createAppStore({
  storage,
  timeout: isAndroid && isDebug ? 0 : undefined, // a debugger may hold the app for long
  enhancer: isWeb && isDebug ? getDevTools() : undefined,
});

export const resetStore = () => store.dispatch(resetStoreAction());

/** A live value together with a setter that dispatches. */
export const useSelectorDispatcher = <T, A extends unknown[], P>(
  selector: (state: AppState) => T,
  createAction: (...args: A) => Action<P>,
) => {
  const value = useSelector(selector);
  const dispatch = useDispatch();
  const set = useCallback((...args: A) => dispatch(createAction(...args)), [dispatch, createAction]);
  return [value, set] as const;
};

export const userIdSelector = (state?: Partial<AppState>) => state?.template?.userId ?? undefined;
export const useUserId = () => useSelector(userIdSelector);
export const getUserId = () => userIdSelector(store.getState());
/** Only the auth gate writes it. */
export const setUserId = (id?: string | null) => store.dispatch(setUserIdAction(id));
