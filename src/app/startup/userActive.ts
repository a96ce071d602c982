import {
  type AppState,
  setUserActive as setUserActiveAction,
  store,
  useSelectorDispatcher,
} from '../../core/store';

/** Whether the signed-in account is complete and not banned. It outlives a restart, so the app opens at once. */
export const userActiveSelector = (state: AppState) => state.auth.userActive;
export const useUserActive = () => useSelectorDispatcher(userActiveSelector, setUserActiveAction);
export const getUserActive = () => userActiveSelector(store.getState());
export const setUserActive = (active: boolean | null) => store.dispatch(setUserActiveAction(active));
