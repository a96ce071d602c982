/** Pieces about listings and requests to join that the screens of several features show. */
export { LFPBadge, LFPBadgePlayerSlots, type LFPBadgeProps } from './LFPBadge';
export { LFPDescription } from './LFPDescription';
