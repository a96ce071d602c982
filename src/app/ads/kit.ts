import type { ComponentType } from 'react';
import { phoneKit } from './phoneKit';

export type AdSize = 'BANNER' | 'ANCHORED_ADAPTIVE_BANNER' | 'MEDIUM_RECTANGLE';

interface AdRequest {
  unitId: string;
  requestNonPersonalizedAdsOnly: boolean;
}

interface BannerProps extends AdRequest {
  size: AdSize;
  onLoaded(size: { height: number }): void;
  onFailed(error: unknown): void;
  onOpened(): void;
  onClosed(): void;
}

export type InterstitialEvent = 'loaded' | 'opened' | 'closed' | 'clicked' | 'error';

/** One full-screen advertisement at a time, which can be loaded again. */
export interface Interstitial {
  load(): void;
  show(): Promise<void>;
  /** Answers what ends it. */
  listen(report: (event: InterstitialEvent, error?: unknown) => void): () => void;
}

export interface AdsConsent extends Record<string, unknown> {
  selectPersonalisedAds?: boolean;
}

/** What the app needs of a mobile-ads kit. */
export interface AdsKit {
  /** Whether the user must be asked, and can be. */
  updateConsent(): Promise<{ isFormAvailable: boolean; isRequired: boolean }>;
  showConsentForm(): Promise<void>;
  initialize(): Promise<void>;
  getConsent(): Promise<AdsConsent>;
  getTrackingStatus(): Promise<'authorized' | 'unavailable' | 'denied' | 'undecided'>;
  /** Shown outside production builds. */
  testUnits: { banner: string; interstitial: string };
  createInterstitial(request: AdRequest): Interstitial;
  Banner: ComponentType<BannerProps>;
}

/** Absent in browsers, and on phones whose build was given no app id: then there are no advertisements. */
export const adsKit = phoneKit;
