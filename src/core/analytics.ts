import type { AnalyticsEvent } from './analyticsEvents';
import firebase, { startCloud } from './cloud';
import buildConfig from './env';
import { logger } from './logger';
import { keepLoaded } from './persist';

export * from './analyticsEvents';

type Parameters = Record<string, unknown>;
type Send = (name: string, parameters?: Parameters) => void;

/** Gives nothing when the build measures nothing, or where the client cannot (phones). */
const getAnalyticsSender = keepLoaded(async (): Promise<Send | undefined> => {
  if (!buildConfig.FIREBASE_MEASUREMENT_ID) return undefined;
  const { getAnalytics, isSupported, logEvent } = await import('firebase/analytics');
  if (!(await isSupported())) return undefined;
  await startCloud();
  const analytics = getAnalytics(firebase.auth().app);
  return (name, parameters) => logEvent(analytics, name, parameters);
});

const send: Send = (name, parameters) => {
  getAnalyticsSender()
    .then(deliver => deliver?.(name, parameters))
    .catch(() => undefined); // no user waits for it
};

/** Also leaves a line in the logger, where tests read it. */
export const logEvent = (name: AnalyticsEvent, parameters?: Parameters) => {
  send(name, parameters);
  logger.info(name, ...(parameters ? [parameters] : []));
};

export const logPageView = (screenName: string, screenClass = screenName) =>
  send('screen_view', { screen_name: screenName, screen_class: screenClass });
