import { memo } from 'react';
import bot from '../../../common/assets/avatars/zund-bot.png';
import { useUserId } from '../../core/store';
import { checkIsDedaVuv, getUserAvailabilityStatuses, type User, useUser } from '../../data/app';
import { useTheme } from '../theme/ThemeProvider';
import { Avatar, type AvatarProps } from './Avatar';
import { OnlineBadge, UnavailableBadge } from './badges';

interface AvatarUserProps extends AvatarProps {
  userId?: string;
  /** Instead of the live record. */
  user?: User;
  showStatusBadge?: boolean;
  /** Whoever shares no chat with the viewer is not shown online. */
  checkHasCampaignsInCommon?: boolean;
}

export const AvatarUser = memo(function AvatarUser({
  userId,
  user: given,
  showStatusBadge,
  checkHasCampaignsInCommon,
  size = 'medium',
  color,
  badge,
  ...rest
}: AvatarUserProps) {
  const theme = useTheme();
  const [live, { loading }] = useUser(given ? undefined : userId);
  const isComing = !given && !!userId && loading;
  const user = given ?? live;
  const id = userId ?? user?.key;
  const { isBanned, isDeleted } = getUserAvailabilityStatuses(user);

  const getBadge = () => {
    if (isBanned) return <UnavailableBadge why="banned" size={size} />;
    if (isDeleted) return <UnavailableBadge why="deleted" size={size} />;
    if (!showStatusBadge) return badge;
    return <OnlineBadge userId={id} size={size} requireCommon={checkHasCampaignsInCommon} />;
  };
  return (
    <Avatar
      circle
      title={isComing ? '' : user?.name}
      source={checkIsDedaVuv(id) ? bot : user?.avatarUrl}
      textColor={theme.textBasicColor}
      badgeContainerStyle={{ bottom: 0, right: 0 }}
      {...rest}
      size={size}
      color={color ?? theme.backgroundBasicColor4}
      badge={getBadge()}
    />
  );
});
AvatarUser.displayName = 'AvatarUser';

/** The signed-in user, on a neutral ground wherever it stands. */
export const AvatarMe = memo(function AvatarMe(props: AvatarUserProps) {
  const theme = useTheme();
  return <AvatarUser {...props} userId={useUserId() ?? undefined} color={theme.backgroundBasicColor4} />;
});
AvatarMe.displayName = 'AvatarMe';
