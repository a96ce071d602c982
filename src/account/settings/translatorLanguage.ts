import { type AppState, setTranslationLanguage, useSelectorDispatcher } from '../../core/store';

/** The translation that a translator tries out; it ends with the app. */
export const translatorLanguageSelector = (state: AppState) => state.session.translatorLanguage;

export const useTranslatorLanguage = () =>
  useSelectorDispatcher(translatorLanguageSelector, setTranslationLanguage);
