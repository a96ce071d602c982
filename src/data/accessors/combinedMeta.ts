import isEqual from 'lodash/isEqual';
import { useKept } from './memo';

/** The state of one reader, or of several that were combined before. */
interface CombinableMeta {
  loading?: boolean;
  error?: unknown;
  errors?: readonly unknown[];
}

const combine = (metas: readonly (CombinableMeta | undefined)[]) => {
  const loading = metas.some(meta => meta?.loading);
  const errors = metas.flatMap(meta => [meta?.error, ...(meta?.errors ?? [])]).filter(Boolean);
  return errors.length > 0 ? { loading, errors } : { loading };
};

/** One state for all readers of a screen: loading while any of them is, with the errors of all. */
export const useCombinedMeta = (...metas: (CombinableMeta | undefined)[]): CombinableMeta =>
  useKept(combine(metas), (held, next) => !isEqual(held, next));
