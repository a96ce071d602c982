import type { Data, Operation } from './cloud';

/** How operations are called from outside, whatever carries the calls. */
export interface Functions {
  grouped: Record<string, Operation>;
  direct: Record<string, Operation>;
  /** Those that may be called by somebody who has not signed in. */
  open: Set<string>;
}

/** The function that all grouped operations share. */
export const GROUPED = 'callableGrouped';

export const findOperation = ({ grouped, direct }: Functions, called: string, args: Data) => {
  const [table, name] = called === GROUPED ? [grouped, args._groupedType] : [direct, called];
  if (typeof name !== 'string' || !Object.hasOwn(table, name)) return undefined;
  const operation = table[name];
  return operation && { name, operation };
};

/** Results are JSON: times as milliseconds, and null for nothing, since an absent result reads as a failure. */
export const toAnswer = (value: unknown): unknown => {
  if (value === undefined || value === null) return null;
  if (value instanceof Date) return value.getTime();
  if (Array.isArray(value)) return value.map(toAnswer);
  if (typeof value !== 'object') return value;
  return Object.fromEntries(Object.entries(value).map(([key, inner]) => [key, toAnswer(inner)]));
};
