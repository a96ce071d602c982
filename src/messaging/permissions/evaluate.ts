import mapValues from 'lodash/mapValues';

/** The answer of every row of a table, under the row's own key. */
export const evaluate = <Action extends string, Row>(
  table: Readonly<Record<Action, Row>>,
  holds: (row: Row) => boolean,
): Record<Action, boolean> => mapValues(table, holds);

/** An absent role is in no list. */
export const isOneOf = <T>(allowed: readonly T[], value: T | undefined) =>
  value !== undefined && allowed.includes(value);

/** A row without a list sets no condition. */
export const hasAll = <T>(present: readonly T[], required: readonly T[] = []) =>
  required.every(value => present.includes(value));

type Predicate<Role, Facts extends unknown[]> = (role: Role | undefined, ...facts: Facts) => boolean;

/** Who may act and what must hold; a predicate alone decides everything itself. */
export type RoleRow<Role, Status, Facts extends unknown[]> =
  | Predicate<Role, Facts>
  | { roles: readonly Role[]; status?: readonly Status[]; function?: Predicate<Role, Facts> };

export const evaluateRoles = <Action extends string, Role, Status, Facts extends unknown[]>(
  table: Readonly<Record<Action, RoleRow<Role, Status, Facts>>>,
  role: Role | undefined,
  statuses: readonly Status[],
  ...facts: Facts
) =>
  evaluate(table, row =>
    typeof row === 'function'
      ? row(role, ...facts)
      : isOneOf(row.roles, role) && hasAll(statuses, row.status) && (row.function?.(role, ...facts) ?? true),
  );
