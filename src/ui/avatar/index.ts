import { AVATAR_TYPES } from '../../core/clientConstants';
import { AvatarUser } from './AvatarUser';
import { AvatarCampaign, AvatarLFP } from './records';
import { AvatarNPC, AvatarRoll, Character, GMAvatar } from './senders';

export { Avatar, Avatar as default, type AvatarProps } from './Avatar';
export { AvatarMe, AvatarMe as Me, AvatarUser, AvatarUser as User } from './AvatarUser';
export { getCharacterColor } from './characters';
export { AvatarATJ, AvatarCampaign, AvatarLFP } from './records';
export {
  AvatarNPC,
  AvatarNPC as NPC,
  AvatarRoll,
  AvatarRoll as Roll,
  Character,
  GMAvatar,
  GMAvatar as GM,
  GMIcon,
  NPCIcon,
} from './senders';
export { type AvatarSize, getIconSize } from './sizes';

export const AVATAR_COMPONENT_BY_TYPE = {
  [AVATAR_TYPES.GM]: GMAvatar,
  [AVATAR_TYPES.NPC]: AvatarNPC,
  [AVATAR_TYPES.USER]: AvatarUser,
  [AVATAR_TYPES.ROLL]: AvatarRoll,
  [AVATAR_TYPES.CAMPAIGN]: AvatarCampaign,
  [AVATAR_TYPES.CHARACTER]: Character,
  [AVATAR_TYPES.LFP]: AvatarLFP,
} as const;
type Components = typeof AVATAR_COMPONENT_BY_TYPE;

export const getAvatarComponentByType = <Type extends keyof Components>(
  type: Type,
): Components[Type] | undefined =>
  Object.hasOwn(AVATAR_COMPONENT_BY_TYPE, type) ? AVATAR_COMPONENT_BY_TYPE[type] : undefined;

/** Whether a record has a picture of its own. */
export const useHasAvatar = (record?: { avatarUrl?: string | null } | null) => !!record?.avatarUrl;
