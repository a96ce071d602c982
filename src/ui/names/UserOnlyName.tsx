import { memo } from 'react';
import { useUserId } from '../../core/store';
import { checkIsDedaVuv, getUserName, useUser } from '../../data/app';
import { useTranslation } from '../../i18n';
import { type KitTextProps, Text } from '../kit/Text';
import { useLasting } from '../useLasting';
import { type LetterCase, toLetterCase } from './letterCase';
import { WarriorBadge } from './WarriorBadge';

/** Most names are there before anybody could read that they are unknown. */
const PATIENCE_MS = 500;

/** Whether a name is worth waiting for: after a while it counts as unknown. */
export const useIsNameComing = (userId: string | undefined) => {
  const [, { loading }] = useUser(userId);
  const isSlow = useLasting(loading, PATIENCE_MS);
  return loading && !isSlow && !checkIsDedaVuv(userId);
};

interface UserOnlyNameProps extends Omit<KitTextProps, 'children'>, LetterCase {
  userId?: string;
  /** Calls the viewer "You". */
  canShowYou?: boolean;
  hideWarriorBadge?: boolean;
}

/** A user's current name. */
function PlainUserOnlyName({
  userId,
  canShowYou,
  uppercase,
  lowercase,
  hideWarriorBadge,
  style,
  ...rest
}: UserOnlyNameProps) {
  const { t } = useTranslation();
  const me = useUserId();
  const [user] = useUser(userId);
  const isComing = useIsNameComing(userId);
  const isViewer = !!canShowYou && userId === me;
  // A line without a letter would have no height.
  const known = isComing ? ' ' : getUserName(userId, user);
  const name = isViewer ? t('shared:common.you') : known;
  const { warrior, hideSword } = user?.protected ?? {};
  return (
    <Text {...rest} style={style}>
      {toLetterCase(name, { uppercase, lowercase })}
      {!isViewer && !hideWarriorBadge && warrior && !hideSword && <WarriorBadge {...rest} />}
    </Text>
  );
}

export const UserOnlyName = memo(PlainUserOnlyName);
UserOnlyName.displayName = 'UserOnlyName';
