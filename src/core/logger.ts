import { getSyncTimestamp } from './clock';
import { isDebug } from './env';
import sentry from './monitoring';
import { redact, redactText } from './redact';

interface LogEntry {
  at: Date;
  kind: 'info' | 'error' | 'user' | 'route';
  context?: string;
  /** Without message texts, names, mail addresses and tokens. */
  values: unknown[];
}

interface LoggerOptions {
  /** The newest entries that are kept. */
  capacity: number;
  print?: (entry: LogEntry) => void;
  /** Gets each error itself, with its stack. */
  report?: (error: unknown, context?: string) => void;
}

export const createLogger = ({ capacity, print, report }: LoggerOptions) => {
  const entries: LogEntry[] = [];
  const write = (kind: LogEntry['kind'], context: string | undefined, ...values: unknown[]) => {
    const entry = {
      at: getSyncTimestamp(),
      kind,
      context: context && redactText(context),
      values: values.map(value => redact(value)),
    };
    entries.push(entry);
    if (entries.length > capacity) entries.shift();
    print?.(entry);
  };
  return {
    entries: entries as readonly LogEntry[],
    info: (context?: string, ...values: unknown[]) => write('info', context, ...values),
    error: (error: unknown, context?: string, ...values: unknown[]) => {
      write('error', context, error, ...values);
      report?.(error, context);
    },
    identifyUser: (userId: string) => write('user', undefined, userId),
    routeChange: (route: string) => write('route', undefined, route),
    clear: () => {
      entries.length = 0;
    },
  };
};

const print = ({ kind, context, values }: LogEntry) =>
  console[kind === 'error' ? 'error' : 'info'](`[${kind}]`, context ?? '', ...values);

export const logger = createLogger({
  capacity: 500,
  print: isDebug ? print : undefined,
  report: (error, context = 'unknown') => sentry.captureException(error, { tags: { context } }),
});
