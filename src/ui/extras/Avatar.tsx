import { memo } from 'react';
import { Image, type KitImageProps } from '../kit/Image';

const SIZES = { tiny: 24, small: 32, medium: 40, large: 48, giant: 56 };
const ROUNDING = { round: 0.5, rounded: 0.15, square: 0 };

export interface AvatarProps extends Omit<KitImageProps, 'size'> {
  size?: keyof typeof SIZES;
  shape?: keyof typeof ROUNDING;
}

/** A picture in one of a few sizes and shapes; who it shows matters only to the avatars of `src/ui/avatar`. */
export const Avatar = memo(function Avatar({
  size = 'medium',
  shape = 'round',
  style,
  ...rest
}: AvatarProps) {
  const side = SIZES[size];
  return <Image {...rest} size={side} style={[{ borderRadius: side * ROUNDING[shape] }, style]} />;
});
Avatar.displayName = 'Avatar';
