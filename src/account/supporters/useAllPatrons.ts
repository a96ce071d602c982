import { PATRONS_OBJ } from '../../core/paths';
import { syncDb } from '../../data/app';
import { SOURCE } from '../../data/db/vocabulary';
import type { Patrons } from './tiers';

const SIX_HOURS_IN_SECONDS = 21_600;

export const dbPatronsObj = syncDb.ref<Patrons>(PATRONS_OBJ, {
  ttl: SIX_HOURS_IN_SECONDS,
  source: SOURCE.SERVER,
  wait: true,
});

/** Who supports the app and wants it to be seen. */
export const useAllPatrons = () => syncDb.useRef<Patrons>(dbPatronsObj);
