import type { Breadcrumb, ErrorEvent } from '@sentry/react-native';
import { Platform } from 'react-native';
import buildConfig, { isMobile } from './env';
import { SENTRY_IGNORED_ERRORS } from './layout/defaults';
import { persist } from './persist';
import { redactText } from './redact';

interface Monitor {
  addBreadcrumb(breadcrumb: Breadcrumb): void;
  setUser(user: { id: string } | null): void;
  captureException(error: unknown, hint?: { tags?: Record<string, string> }): void;
}
type Call = { [M in keyof Monitor]: { method: M; args: Parameters<Monitor[M]> } }[keyof Monitor];

const KEPT_CALLS = 100;

/** What the service has not been told: it is still loading, or the build names none. The newest are kept. */
export const heldCalls: Call[] = [];
let service: Monitor | undefined;

const send = (call: Call) => {
  if (service) {
    (service[call.method] as (...args: unknown[]) => void)(...call.args);
    return;
  }
  heldCalls.push(call);
  if (heldCalls.length > KEPT_CALLS) heldCalls.shift();
};

/** The error monitoring service; callers never wait for it. */
const sentry: Monitor = {
  addBreadcrumb: (...args) => send({ method: 'addBreadcrumb', args }),
  setUser: (...args) => send({ method: 'setUser', args }),
  captureException: (...args) => send({ method: 'captureException', args }),
};
export default sentry;

/** The service's own breadcrumbs hold pressed texts, typed lines and addresses with tokens: only ours leave the device. */
export const sentryBeforeSend = (event: ErrorEvent): ErrorEvent => ({
  ...event,
  message: event.message && redactText(event.message),
  request: undefined,
  breadcrumbs: event.breadcrumbs?.filter(({ category }) => category === 'auth'),
  exception: event.exception && {
    values: event.exception.values?.map(one => ({ ...one, value: one.value && redactText(one.value) })),
  },
});

/** Once, when the root component loads. */
export const startMonitoring = async () => {
  const { SENTRY, ENV, BUNDLE_ID, VERSION, BUILD } = buildConfig;
  if (!SENTRY) return;
  const client = await persist(() => import('@sentry/react-native'));
  client.init({
    dsn: SENTRY,
    environment: ENV,
    release: `${BUNDLE_ID}@${VERSION}+${BUILD}`,
    dist: BUILD,
    beforeSend: sentryBeforeSend,
    ignoreErrors: SENTRY_IGNORED_ERRORS,
  });
  client.setTag('environment', ENV);
  client.setTag('platform', Platform.OS);
  service = client;
  for (const call of heldCalls.splice(0)) send(call);
};

export const sentryIdentifyUser = (userId: string | number) => sentry.setUser({ id: String(userId) });

// Crashes of the phone apps go to the same service; the web build reports none here.

export const crashlyticsLog = (...values: unknown[]) => {
  if (isMobile) sentry.addBreadcrumb({ category: 'auth', message: values.map(String).join(' ') });
};
export const crashlyticsError = (error: unknown) => {
  if (isMobile) sentry.captureException(error);
};
export const crashlyticsIdentifyUser = (userId: string | number) => {
  if (isMobile) sentryIdentifyUser(userId);
};
