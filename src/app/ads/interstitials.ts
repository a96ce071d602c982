import { logEvent } from '../../core/analytics';
import { logError } from '../../core/errors';
import { read } from '../../core/errorTexts';
import { SECOND } from '../../core/time';
import type { Interstitial } from './kit';

type Next = () => unknown;

interface Options {
  now: () => number;
  /** When the last one ended, which is kept over restarts. */
  getLastShow: () => number | null;
  setLastShow: (time: number) => void;
  setStatusBarHidden: (hidden: boolean) => void;
}

const POLL = 15 * SECOND;

/**
 * Full-screen advertisements between two screens. One is loaded ahead when a period has passed since the last, so that
 * nobody ever waits for it; what the user was about to open follows it whatever becomes of it.
 */
export const createInterstitials = ({ now, getLastShow, setLastShow, setStatusBarHidden }: Options) => {
  /** Set while a loaded one waits. */
  let offer: ((next?: Next) => void) | undefined;

  /** Loads one whenever it is due, until the function that it answers is called. */
  const start = (ad: Interstitial, period: number) => {
    let state: 'idle' | 'loading' | 'loaded' = 'idle';
    let pending: Next | undefined;

    const end = () => {
      setStatusBarHidden(false);
      state = 'idle';
      offer = undefined;
      const next = pending;
      pending = undefined;
      next?.();
      setLastShow(now());
    };
    const show = (next?: Next) => {
      setStatusBarHidden(true);
      pending = next;
      offer = undefined;
      logEvent('AD_INTERSTITIAL_ASKED_OPEN');
      ad.show().catch((error: unknown) => {
        logEvent('AD_INTERSTITIAL_ERROR_ASYNC', { error: read(error, 'code') });
        logError(error, 'useShowInterstitialAd show');
        end();
      });
    };
    const stopListening = ad.listen((event, error) => {
      logEvent(EVENTS[event], event === 'error' ? { error: read(error, 'code') } : undefined);
      if (event === 'error') logError(error, 'useShowInterstitialAd event error');
      if (event === 'loaded') {
        state = 'loaded';
        offer = show;
      } else if (event !== 'opened') {
        end();
      }
    });
    const poll = setInterval(() => {
      if (state !== 'idle' || now() - (getLastShow() ?? 0) < period) return;
      state = 'loading';
      ad.load();
    }, POLL);

    return () => {
      stopListening();
      clearInterval(poll);
      end();
    };
  };

  return {
    start,
    /** Before a chat, character, listing or join request opens: `next` runs once, at once when no advertisement waits. */
    show: (next?: Next) => {
      if (offer) offer(next);
      else next?.();
    },
  };
};

const EVENTS = {
  loaded: 'AD_INTERSTITIAL_LOADED',
  opened: 'AD_INTERSTITIAL_OPENED',
  closed: 'AD_INTERSTITIAL_CLOSED',
  clicked: 'AD_INTERSTITIAL_CLICKED',
  error: 'AD_INTERSTITIAL_ERROR',
} as const;
