/** Only browsers have it, and not all of them yet. */
interface VisitedPages {
  /** To a page of the app. */
  canGoBack: boolean;
}

/**
 * Leaves a screen that a reload has emptied: to where the user came from, which the browser still knows and the app does
 * not. Without that, to what lies below.
 */
export const leadBack = (goBack: () => void) => {
  const { navigation: pages } = globalThis as { navigation?: VisitedPages };
  if (pages?.canGoBack) globalThis.history.back();
  else goBack();
};
