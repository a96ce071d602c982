import sword from '../../../common/assets/avatars/sword.png';
import { Image } from '../kit/Image';
import { type KitTextProps, Text } from '../kit/Text';

/** The sword of those who support the app, behind their name. */
export const WarriorBadge = (props: Omit<KitTextProps, 'children'>) => (
  <Text {...props}>
    {' '}
    <Image source={sword} size={props.category === 'h6' ? 18 : 12} aria-hidden />
  </Text>
);
