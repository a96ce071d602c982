import { HOUR, SECOND } from '../../core/time';
import { engine } from './driver/engine';
import type { Engine } from './driver/types';

/** How long a live listen outlives its last user: on documents of the cloud, on local ones, on realtime nodes. */
const FS_REF_LISTENER_DURATION_MS = 120 * SECOND;
const LOCAL_LISTENER_DURATION_MS = 60 * SECOND;
const DB_REF_LISTENER_DURATION_MS = 120 * SECOND;

export interface LocalSettings {
  engine: Engine;
  /** A reset waits so long before, between and after its two passes, for readers that are under way. */
  resetWaits: [number, number, number];
  localListenerLife: number;
  remoteListenerLife: number;
  realtimeListenerLife: number;
  /** The use of a collection is noted again only after this time. */
  accessNoteInterval: number;
  /** How many results of reads are kept at most. */
  keptResults: number;
}

/** Of all databases; read when they are used, so a test may still set them after the databases are made. */
export const localSettings: LocalSettings = {
  engine,
  resetWaits: [50, 100, 50],
  localListenerLife: LOCAL_LISTENER_DURATION_MS,
  remoteListenerLife: FS_REF_LISTENER_DURATION_MS,
  realtimeListenerLife: DB_REF_LISTENER_DURATION_MS,
  accessNoteInterval: 24 * HOUR,
  keptResults: 1000,
};

export const settingsWith = (own: Partial<LocalSettings> = {}): LocalSettings =>
  Object.assign(Object.create(localSettings) as LocalSettings, own);
