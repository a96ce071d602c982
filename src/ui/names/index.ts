export { CharacterOnlyName } from './CharacterOnlyName';
export { UserOnlyName } from './UserOnlyName';
export { WarriorBadge } from './WarriorBadge';
