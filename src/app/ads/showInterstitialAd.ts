/**
 * Before a chat, character, listing or join request opens: `next` runs exactly once, when the advertisement has gone. As no
 * build holds an ads kit there is none, and it runs at once.
 */
export const showInterstitialAd = (next?: () => unknown) => next?.();
