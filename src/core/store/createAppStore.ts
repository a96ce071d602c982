import isPlainObject from 'lodash/isPlainObject';
import pickBy from 'lodash/pickBy';
import {
  combineReducers,
  legacy_createStore,
  type Reducer,
  type StoreEnhancer,
  type UnknownAction,
} from 'redux';
import { persistReducer, persistStore } from 'redux-persist';
import autoMergeLevel2 from 'redux-persist/es/stateReconciler/autoMergeLevel2';
import type { KeyValueStorage } from '../../platform/contracts';
import { bundleReducer, bundleSessionReducer } from './bundles';
import { listSelectorReducer } from './listSelector';
import { authReducer, lfpFiltersReducer, zundReducer } from './saved';
import { sessionReducer } from './session';
import { createAction } from './slice';
import { templateReducer } from './template';

const SAVED = ['template', 'bundle', 'auth', 'lfpFilters', 'zund'];

const combined = combineReducers({
  template: templateReducer,
  listSelector: listSelectorReducer,
  bundle: bundleReducer,
  bundleSession: bundleSessionReducer,
  auth: authReducer,
  session: sessionReducer,
  lfpFilters: lfpFiltersReducer,
  zund: zundReducer,
});
export type AppState = ReturnType<typeof combined>;

export const resetStoreAction = createAction('*RESET*', (payload?: unknown) => payload);

/** A reset returns every slice to its first values but `bundle`, which tells what lies on the device. */
const root: Reducer<AppState, UnknownAction, Partial<AppState>> = (state, action) =>
  combined(action.type === resetStoreAction.type ? { bundle: state?.bundle } : state, action);

interface StoreOptions {
  storage: KeyValueStorage;
  /** How long to wait for the saved state before going on without it, in milliseconds; 0 waits for ever. */
  timeout?: number;
  enhancer?: StoreEnhancer;
}

export const createAppStore = ({ storage, timeout = 10_000, enhancer }: StoreOptions) => {
  const reducer = persistReducer<AppState, UnknownAction>(
    {
      key: 'persistor',
      keyPrefix: '',
      version: 0,
      storage,
      timeout,
      whitelist: SAVED,
      stateReconciler: autoMergeLevel2,
      // The saved state may come from another version of the app, or be damaged.
      migrate: async saved =>
        pickBy(
          saved,
          (slice, name) => name === '_persist' || (SAVED.includes(name) && isPlainObject(slice)),
        ) as typeof saved,
    },
    root,
  );
  const store = legacy_createStore(reducer, enhancer);
  const persistor = persistStore(store);

  /** Ends once the saved state is restored, or given up. */
  const waitPersist = () =>
    new Promise<void>(resolve => {
      const check = () => {
        if (!persistor.getState().bootstrapped) return;
        unsubscribe();
        resolve();
      };
      const unsubscribe = persistor.subscribe(check);
      check();
    });

  return { store, persistor, waitPersist };
};
