import { memo } from 'react';
import dice from '../../../common/assets/avatars/dice.png';
import { GM_COLOR } from '../../core/layout';
import type { CampaignCharacter } from '../../data/app';
import { getNPCName } from '../../messaging/senders/codes';
import { getNamedCharColor } from '../../messaging/senders/colors';
import { Icon, type KitIconProps } from '../kit/Icon';
import { chooseReadable } from '../theme/contrast';
import { ICONS } from '../theme/iconPacks';
import { useTheme } from '../theme/ThemeProvider';
import { Avatar, type AvatarProps } from './Avatar';
import { FavoriteBadge } from './badges';
import { getCharacterColor } from './characters';
import { type AvatarSize, getIconSize } from './sizes';

type IconProps = Omit<KitIconProps, 'name' | 'pack'>;

/** The smallest avatar names no size, and an icon as large as itself would stand over its edge. */
const getInnerSize = (size: AvatarSize) => getIconSize(size) ?? 12;

export const GMIcon = memo(function GMIcon(props: IconProps) {
  return <Icon {...props} name="book" pack={ICONS.FontAwesome} />;
});
GMIcon.displayName = 'GMIcon';

export const NPCIcon = memo(function NPCIcon(props: IconProps) {
  return <Icon {...props} name="person-sharp" pack={ICONS.Ionicons} />;
});
NPCIcon.displayName = 'NPCIcon';

/** The narrator's voice. */
export const GMAvatar = memo(function GMAvatar({ size = 'medium', ...rest }: AvatarProps) {
  const theme = useTheme();
  return (
    <Avatar
      circle
      color={GM_COLOR}
      resizeMode="center"
      icon={<GMIcon size={getInnerSize(size)} color={theme.colorBasic100} />}
      {...rest}
      size={size}
    />
  );
});
GMAvatar.displayName = 'GMAvatar';

interface AvatarNPCProps extends AvatarProps {
  /** The sender code. */
  name: string;
  displayIcon?: boolean;
}

export const AvatarNPC = memo(function AvatarNPC({
  name,
  displayIcon,
  size = 'medium',
  color = getNamedCharColor(name),
  ...rest
}: AvatarNPCProps) {
  const theme = useTheme();
  const ink = chooseReadable(color, theme.colorBasic100, theme.colorBasic1100);
  return (
    <Avatar
      circle
      title={getNPCName(name)}
      resizeMode="center"
      icon={displayIcon && <NPCIcon size={getInnerSize(size)} color={ink} />}
      {...rest}
      size={size}
      color={color}
    />
  );
});
AvatarNPC.displayName = 'AvatarNPC';

export const AvatarRoll = memo(function AvatarRoll(props: AvatarProps) {
  const theme = useTheme();
  return (
    <Avatar
      circle
      source={dice}
      color={theme.backgroundBasicColor4}
      imageStyle={{ width: '50%', height: '50%' }}
      {...props}
    />
  );
});
AvatarRoll.displayName = 'AvatarRoll';

interface CharacterProps extends AvatarProps {
  character?: CampaignCharacter | null;
  isFavorite?: boolean;
}

export const Character = memo(function Character({ character, isFavorite, ...rest }: CharacterProps) {
  if (!character) return null;
  const color = getCharacterColor(character.color);
  return (
    <Avatar
      circle
      title={character.name}
      source={character.avatarUrl}
      color={color}
      badge={isFavorite && <FavoriteBadge color={color} />}
      {...rest}
    />
  );
});
Character.displayName = 'Character';
