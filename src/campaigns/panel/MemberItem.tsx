/*
 * Draws one member of a campaign as a row: avatar with status badge, name, role and last visit,
 * and a menu of options. Pressing the row opens the member's public profile with the campaign's id
 * passed along. The row works from the user's key and hands the role flags on to the description,
 * which looks up the presence by itself, so a change of presence there need not pass through the
 * list.
 */
import { memo } from 'react';
import { useNavigation } from '../../core/navigation';
import { useUserId } from '../../core/store';
import { type User, useUserStatus } from '../../data/app';
import { useTranslation } from '../../i18n';
import { useUserLastSeen } from '../../messaging/presence/useUserLastSeen';
import { AvatarUser } from '../../ui/avatar';
import { ListItem, Text, View } from '../../ui/kit';
import { UserOnlyName } from '../../ui/names';
import { UserOptionsMenu } from './UserOptionsMenu';

interface Props {
  user: User;
  isOwner: boolean;
  isCoGM: boolean;
  campaignId: string;
}

/**
 * The constant assertion keeps the texts and statuses as literal types, which the typed
 * translation keys and the status prop can then be checked against.
 */
const ROLES = {
  owner: { text: 'client:campaign.membersList.owner', status: 'primary' },
  coGM: { text: 'client:campaign.membersList.coGM', status: 'success' },
} as const;

/** The role, and when somebody who is away was last there. */
function MemberDescription({ user, isOwner, isCoGM }: Omit<Props, 'campaignId'>) {
  const { t } = useTranslation();
  const [presence] = useUserStatus(user.key);
  const lastSeen = useUserLastSeen(user.key);
  // The owner's role wins: somebody flagged as both owner and co-GM is shown as owner only.
  const role = isOwner ? ROLES.owner : isCoGM ? ROLES.coGM : undefined;
  // Until a presence has arrived nothing is said about the last visit, so the text does not flash
  // up while the status is still loading.
  const seen = presence && !presence.o ? lastSeen : undefined;
  // With neither a role nor a last visit there would be an empty text taking up a line.
  if (!role && !seen) return null;
  return (
    <Text category="c1" appearance="hint" numberOfLines={2}>
      {!!role && (
        <Text category="c2" status={role.status} style={{ lineHeight: 18 }}>
          {t(role.text)}
        </Text>
      )}
      {!!seen && (
        <Text italic appearance="hint">
          {role ? ' - ' : ''}
          {seen}
        </Text>
      )}
    </Text>
  );
}

/**
 * The memo compares props shallowly, so a row is skipped only while its user object keeps its
 * identity. The campaign's id is split off because the description takes all the other props and
 * not that one.
 */
export const MemberItem = memo(function MemberItem({ campaignId, ...member }: Props) {
  const navigation = useNavigation();
  // Needed to leave the options menu off the user's own row.
  const me = useUserId();
  const userId = member.user.key;
  return (
    <ListItem
      onPress={() =>
        navigation.navigate('USER_STACK', { screen: 'USER_PUBLIC_PROFILE', params: { userId, campaignId } })
      }
      left={
        <View mr={12}>
          <AvatarUser userId={userId} showStatusBadge />
        </View>
      }
      title={<UserOnlyName userId={userId} category="s1" numberOfLines={1} />}
      description={<MemberDescription {...member} />}
      action={userId !== me && <UserOptionsMenu userId={userId} campaignId={campaignId} />}
    />
  );
});
MemberItem.displayName = 'MemberItem';
