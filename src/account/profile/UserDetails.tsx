/*
 * Shows four facts about a user as rows: alignment, the date of joining, and whether phone and age
 * are confirmed. All of them come from the protected part of the user, and UserDetails turns each
 * into text for a Detail, which only draws it. The alignment row alone can be pressed and leads to
 * its own screen.
 */
import { useNavigation } from '../../core/navigation';
import type { User } from '../../data/app';
import { useTranslation } from '../../i18n';
import dayjs from '../../i18n/dates';
import { Icon, ListItem, RowGroup, Text, useTheme } from '../../ui/kit';
import { getAligmentName, getAligmentStatus } from '../alignment/alignment';

interface DetailProps {
  title: string;
  value: string;
  /**
   * Three states: true draws a tick, false a cross, and undefined no icon. The two confirmation
   * rows therefore turn their value into a boolean first, so that a missing one shows as a cross.
   */
  isConfirmed?: boolean;
  /**
   * Its presence also decides whether the row has an arrow.
   */
  onPress?: () => void;
}

function Detail({ title, value, isConfirmed, onPress }: DetailProps) {
  const theme = useTheme();
  return (
    <ListItem
      onPress={onPress}
      rightArrow={!!onPress}
      title={
        <Text category="c2" appearance="hint" style={{ letterSpacing: 0.3 }}>
          {title}
        </Text>
      }
      description={<Text category="p2">{value}</Text>}
      right={
        isConfirmed !== undefined && (
          <Icon
            name={isConfirmed ? 'checkmark-circle-2-outline' : 'close-circle-outline'}
            size={22}
            fill={isConfirmed ? theme.textSuccessColor : theme.textDangerColor}
          />
        )
      }
    />
  );
}

export function UserDetails({ userId, user }: { userId: string; user?: User }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  // Without a user or its protected part all four are undefined. The rows stay: the date becomes a
  // dash, and phone and age read as not confirmed.
  const { alignment, createdAt, mobileConfirmed, legalAge } = user?.protected ?? {};
  return (
    <RowGroup>
      <Detail
        title={t('client:user.details.userAlignment')}
        value={getAligmentName(getAligmentStatus(alignment))}
        onPress={() => navigation.navigate('USER_ALIGNMENT', { userId })}
      />
      <Detail
        title={t('client:user.details.zundUserSince')}
        value={createdAt ? dayjs(createdAt).format('l') : '–'}
      />
      <Detail
        title={t('client:user.details.phoneVerification')}
        value={t(`client:user.details.${mobileConfirmed ? 'verifiedMobileNumber' : 'notVerified'}`)}
        isConfirmed={!!mobileConfirmed}
      />
      <Detail
        title={t('client:user.details.ageConfirmation')}
        value={t(`client:user.details.${legalAge ? 'ageConfirmed' : 'notConfirmed'}`)}
        isConfirmed={!!legalAge}
      />
    </RowGroup>
  );
}
