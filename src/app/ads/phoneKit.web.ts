/*
 * Gives browsers no advertisement kit, so nothing native is loaded there.
 */
import type { AdsKit } from './kit';

export const phoneKit: AdsKit | undefined = undefined;
