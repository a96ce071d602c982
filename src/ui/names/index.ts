export { CharacterOnlyName } from './CharacterOnlyName';
export { BannedPill, BlockedPill, DeletedPill } from './statusPills';
export { UserOnlyName } from './UserOnlyName';
export { WarriorBadge } from './WarriorBadge';
