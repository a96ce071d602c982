/** Pieces about listings and requests to join that the screens of several features show. */
export {
  getTypeLook,
  LFPBadgeEnabledAt,
  LFPBadgeLanguage,
  LFPBadgeMature,
  LFPBadgeNewPlayers,
  LFPBadgeTimezone,
  LFPBadgeType,
} from './badges';
export { getCapacity, LFPBadge, LFPBadgePlayerSlots } from './LFPBadge';
export { LFPDescription } from './LFPDescription';
