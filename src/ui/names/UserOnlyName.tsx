import { memo } from 'react';
import { useUserId } from '../../core/store';
import { getUserName, useUser } from '../../data/app';
import { useTranslation } from '../../i18n';
import { type KitTextProps, Text } from '../kit/Text';
import { type LetterCase, toLetterCase } from './letterCase';
import { WarriorBadge } from './WarriorBadge';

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
  const isViewer = !!canShowYou && userId === me;
  const name = isViewer ? t('shared:common.you') : getUserName(userId, user);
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
