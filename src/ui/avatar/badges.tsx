import { StyleSheet, View } from 'react-native';
import { useUserOnline } from '../../data/app';
import { useTranslation } from '../../i18n';
import { Icon } from '../kit/Icon';
import { ICONS } from '../theme/iconPacks';
import { useTheme } from '../theme/ThemeProvider';
import type { AvatarSize } from './sizes';

interface IconBadgeProps {
  name: string;
  pack?: string;
  size: number;
  color?: string;
}

/** A small round mark on the avatar's edge. */
function IconBadge({ name, pack, size, color }: IconBadgeProps) {
  const theme = useTheme();
  return (
    <View style={[layout.icon, { backgroundColor: color, borderColor: theme.backgroundBasicColor1 }]}>
      <Icon name={name} pack={pack} size={size} color={theme.colorBasic100} />
    </View>
  );
}

const UNAVAILABLE_SIZES: Record<AvatarSize, number> = { tiny: 6, small: 8, medium: 12, large: 14, huge: 18 };
const UNAVAILABLE_ICONS = {
  banned: { name: 'ban', pack: ICONS.Fontisto },
  deleted: { name: 'ghost', pack: ICONS.MaterialCommunityIcons },
};

export function UnavailableBadge({ why, size }: { why: keyof typeof UNAVAILABLE_ICONS; size: AvatarSize }) {
  const theme = useTheme();
  return (
    <IconBadge {...UNAVAILABLE_ICONS[why]} size={UNAVAILABLE_SIZES[size]} color={theme.colorBasic1000} />
  );
}

export const FavoriteBadge = ({ color }: { color?: string }) => (
  <IconBadge name="star" size={16} color={color} />
);

const ONLINE_SIDES: Record<AvatarSize, number> = { tiny: 8, small: 10, medium: 12, large: 14, huge: 18 };

export function OnlineMark({ size }: { size: AvatarSize }) {
  const theme = useTheme();
  const { t } = useTranslation();
  const side = ONLINE_SIDES[size];
  return (
    <View
      role="img"
      aria-label={t('shared:common.online')}
      style={[
        layout.online,
        {
          width: side,
          height: side,
          backgroundColor: theme.colorSuccess500,
          borderColor: theme.colorSuccess600,
        },
      ]}
    />
  );
}

interface OnlineBadgeProps {
  userId?: string;
  size: AvatarSize;
  requireCommon?: boolean;
}

/** Listens to the user's presence for as long as it is drawn. */
export const OnlineBadge = ({ userId, size, requireCommon }: OnlineBadgeProps) =>
  useUserOnline(userId, requireCommon) ? <OnlineMark size={size} /> : null;

const layout = StyleSheet.create({
  icon: { padding: 2, borderRadius: 50, borderWidth: 1 },
  online: { borderRadius: 50, borderWidth: 2 },
});
