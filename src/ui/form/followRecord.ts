import isEqual from 'lodash/isEqual';
import isPlainObject from 'lodash/isPlainObject';

type Fields = Record<string, unknown>;
const isRecord = (value: unknown): value is Fields => isPlainObject(value);

/** A form over a stored record that loads late, or changes while the form is open. */
interface Followed<T> {
  /** The record as it came last. */
  delivered: T;
  /** What the fields are compared with: a field that differs has been edited. */
  base: T;
  values: T;
  /** Paths of the fields to which the record has brought another value that the user may not have noticed. */
  overtaken: readonly string[];
}

type Pair = [value: unknown, base: unknown];
type Tell = (...path: string[]) => void;

const followField = (value: unknown, base: unknown, delivered: unknown, fresh: unknown, tell: Tell): Pair => {
  // A saved field may be ahead of the record, whose old value is no news then.
  if (isEqual(fresh, delivered)) return [value, base];
  const isEdited = !isEqual(value, base);
  if (!isRecord(value) || !isRecord(fresh)) {
    // What the user has just saved comes back as it stands here.
    if (!isEqual(fresh, base) && !isEqual(fresh, value)) tell();
    return [isEdited ? value : fresh, fresh];
  }
  const before = isRecord(base) ? base : {};
  const last = isRecord(delivered) ? delivered : {};
  const names = [...new Set([value, before, fresh].flatMap(Object.keys))];
  const pairs = names.map(name =>
    followField(value[name], before[name], last[name], fresh[name], (...path) => tell(name, ...path)),
  );
  if (!isEdited) return [fresh, fresh];
  const collect = (index: 0 | 1) =>
    Object.fromEntries(
      names.flatMap((name, i) => (pairs[i]?.[index] === undefined ? [] : [[name, pairs[i]?.[index]]])),
    );
  return [collect(0), collect(1)];
};

/** Fields that the user has not edited follow the record; an edited one keeps what was typed. */
export const followRecord = <T>(state: Followed<T>, fresh: T): Followed<T> => {
  const overtaken = new Set(state.overtaken);
  const [values, base] = followField(state.values, state.base, state.delivered, fresh, (...path) =>
    overtaken.add(path.join('.')),
  ) as [T, T];
  return {
    delivered: fresh,
    base,
    values: isEqual(values, state.values) ? state.values : values,
    overtaken: [...overtaken],
  };
};
