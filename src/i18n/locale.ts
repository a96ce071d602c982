import { type AppState, setLocale as setLocaleAction, store, useSelectorDispatcher } from '../core/store';

/** The language that the user chose, as a tag; null until then. Writing it does not switch the language. */
export const localeSelector = (state?: Partial<AppState>) => state?.template?.locale;
export const useLocale = () => useSelectorDispatcher(localeSelector, setLocaleAction);
export const getLocale = () => localeSelector(store.getState());
export const setLocale = (locale: string | null) => store.dispatch(setLocaleAction(locale));
