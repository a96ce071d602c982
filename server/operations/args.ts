import type { Data } from './cloud';
import { Refusal } from './cloud';

/**
 * Arguments come from outside. An operation names a check for each one that it takes and gets exactly those back:
 *
 *     const { userId, block } = readArgs(args, { userId: id, block: flag });
 *
 * The client sends null for what is absent, so both count as absent.
 */
export type Check<T> = (value: unknown, name: string) => T;

export const readArgs = <Checks extends Record<string, Check<unknown>>>(args: unknown, checks: Checks) => {
  const given: Data = typeof args === 'object' && args !== null ? (args as Data) : {};
  const entries = Object.entries(checks).map(([name, check]) => [
    name,
    check(Object.hasOwn(given, name) ? (given[name] ?? undefined) : undefined, name),
  ]);
  return Object.fromEntries(entries) as { [Name in keyof Checks]: ReturnType<Checks[Name]> };
};

/** The app shows this text as it is. */
export const refuseArgument = (message: string): never => {
  throw new Refusal('invalid-argument', message);
};

const must = <T>(value: T | undefined, name: string, wish: string): T =>
  value ?? refuseArgument(`${name} must be ${wish}.`);

export const optional =
  <T>(check: Check<T>): Check<T | undefined> =>
  (value, name) =>
    value === undefined ? undefined : check(value, name);

/** Up to so many characters, without the blanks around it. */
export const text =
  (limit: number): Check<string> =>
  (value, name) => {
    const given = must(typeof value === 'string' ? value.trim() : undefined, name, 'a text');
    return given.length > limit ? refuseArgument(`${name} can have ${limit} characters at most.`) : given;
  };

export const flag: Check<boolean> = (value, name) =>
  must(typeof value === 'boolean' ? value : undefined, name, 'true or false');

export const whole =
  (least: number, most = Number.MAX_SAFE_INTEGER): Check<number> =>
  (value, name) => {
    const isWhole =
      typeof value === 'number' && Number.isSafeInteger(value) && value >= least && value <= most;
    return must(isWhole ? value : undefined, name, `a whole number from ${least} to ${most}`);
  };

/** Any number that is one. */
export const number: Check<number> = (value, name) =>
  must(typeof value === 'number' && Number.isFinite(value) ? value : undefined, name, 'a number');

export const oneOf =
  <T extends string | number>(values: Readonly<Record<string, T>>): Check<T> =>
  (value, name) => {
    const known = Object.values(values);
    return must(
      known.find(one => one === value),
      name,
      `one of ${known.join(', ')}`,
    );
  };

export const listOf =
  <T>(check: Check<T>, most: number): Check<T[]> =>
  (value, name) => {
    const list: unknown[] = must(Array.isArray(value) ? value : undefined, name, 'a list');
    if (list.length > most) refuseArgument(`${name} can have ${most} entries at most.`);
    return list.map((item, i) => check(item ?? undefined, `${name}[${i}]`));
  };

const matching =
  (pattern: RegExp): Check<string> =>
  (value, name) =>
    must(typeof value === 'string' && pattern.test(value) ? value : undefined, name, 'an id');

/** Ids become parts of paths and keys of maps: nothing else may pass, nor what the database keeps for itself, `__…__`. */
export const id = matching(/^(?!__.*__$)[\w-]{1,128}$/);
/** Made by the app for what it creates, as `generateFirestoreId` makes it: what is sent again must not come twice. */
export const newId = matching(/^[A-Za-z0-9]{20}$/);
/** Of a campaign or a private chat. */
export const chatId = matching(/^(?!__.*__$)[\w-]{1,128}(,[\w-]{1,128})?$/);
