import { useEffect, useState } from 'react';
import { ALIGNMENT, ZUND } from '../../core/paths';
import type { AlignmentPoints } from '../../core/records';
import { syncDb } from '../../data/app';
import { SOURCE } from '../../data/db/vocabulary';

const TWELVE_HOURS_IN_SECONDS = 43_200;

const dbZundAlignment = syncDb
  .ref<Record<string, AlignmentPoints>>(ZUND, { ttl: TWELVE_HOURS_IN_SECONDS, source: SOURCE.SERVER })
  .child(ALIGNMENT);

/** One point that stands for all users; in the middle until it is known. */
export const useZundAlignment = () => {
  const [alignment, setAlignment] = useState<AlignmentPoints>({});
  useEffect(() => {
    dbZundAlignment.get().then(
      found => setAlignment(found ?? {}),
      () => undefined, // the chart says enough without it
    );
  }, []);
  return alignment;
};
