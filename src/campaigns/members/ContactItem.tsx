import { memo, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { getUserAvailabilityStatuses, getUserName, useUser, useUserContactBlockInfo } from '../../data/app';
import { useTranslation } from '../../i18n';
import { AvatarUser } from '../../ui/avatar';
import { Checkbox, ListItem, Text, useTheme, View } from '../../ui/kit';
import { forPointers } from '../../ui/kit/keys';
import { BannedPill, BlockedPill, DeletedPill, UserOnlyName } from '../../ui/names';

interface Props {
  userId: string;
  isMember: boolean;
  selected: boolean;
  /** No further user can be chosen. */
  isFull: boolean;
  onToggle: (userId: string) => void;
}

/** Somebody who can be chosen, or why they cannot. */
export const ContactItem = memo(function ContactItem({
  userId,
  isMember,
  selected,
  isFull,
  onToggle,
}: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const [user] = useUser(userId);
  const { isBanned, isDeleted, isActive } = getUserAvailabilityStatuses(user);
  const { blocked, anyBlock } = useUserContactBlockInfo(userId);
  const disabled = isMember || anyBlock || !isActive || (isFull && !selected);

  const getReason = (): ReactNode => {
    if (isBanned) return <BannedPill size="small" />;
    if (isDeleted) return <DeletedPill size="small" />;
    if (isMember) {
      return (
        <Text category="c1" appearance="hint">
          {t('client:campaign.addMembers.alreadyInCampaign')}
        </Text>
      );
    }
    return anyBlock && <BlockedPill size="small" blocked={blocked} />;
  };
  const reason = getReason();
  return (
    <ListItem
      {...forPointers}
      disabled={disabled}
      onPress={() => onToggle(userId)}
      left={
        <View mr={12} style={disabled && layout.off}>
          <AvatarUser userId={userId} />
        </View>
      }
      title={
        <UserOnlyName userId={userId} category="s1" color={disabled ? theme.textDisabledColor : undefined} />
      }
      description={!!reason && <View style={layout.reason}>{reason}</View>}
      action={
        !disabled && (
          <Checkbox
            checked={selected}
            onChange={() => onToggle(userId)}
            accessibilityLabel={getUserName(userId, user)}
          />
        )
      }
    />
  );
});
ContactItem.displayName = 'ContactItem';

const layout = StyleSheet.create({
  off: { opacity: 0.55 },
  reason: { alignSelf: 'flex-start', marginTop: 2 },
});
