import { isMobile } from '../env';
import { createAction, createSlice, on } from './slice';

type Data = Record<string, unknown>;

interface SessionState {
  navigation: Data;
  /** The language that a translator is working on. */
  translatorLanguage: string | null;
  adsInitialized: boolean;
  /** The user's choices as the ads kit reports them. */
  adsConsent: Data | null;
}

const initial: SessionState = {
  navigation: {},
  translatorLanguage: null,
  adsInitialized: !isMobile,
  adsConsent: null,
};

export const setNavigation = createAction('SESSION_SET_NAVIGATION', (navigation: Data) => navigation);
export const resetNavigation = createAction('SESSION_RESET_NAVIGATION', (navigation: Data) => navigation);
export const setTranslationLanguage = createAction(
  'SESSION_TRANSLATOR_LANGUAGE',
  (language: string | null) => language,
);
export const setAdsInitialized = createAction('SESSION_ADS_INITIALIZED', (flag: boolean) => flag);
export const setAdsConsent = createAction('SESSION_ADS_CONSENT', (consent: Data | null) => consent);

export const sessionReducer = createSlice(
  initial,
  on(setNavigation, (state, navigation) => ({
    ...state,
    navigation: { ...state.navigation, ...navigation },
  })),
  on(resetNavigation, (state, navigation) => ({ ...state, navigation })),
  on(setTranslationLanguage, (state, translatorLanguage) => ({ ...state, translatorLanguage })),
  on(setAdsInitialized, (state, adsInitialized) => ({ ...state, adsInitialized })),
  on(setAdsConsent, (state, adsConsent) => ({ ...state, adsConsent })),
);
