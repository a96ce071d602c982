/*
 * Shows the profile of the user whose id is in the route: header, action buttons and details. The
 * screen reads the user once and hands the same record to the three sections, while presence goes
 * into the subtitle of the navigation header. Buttons are left out on one's own profile.
 */
import { StyleSheet } from 'react-native';
import { useHeaderTitleOptions } from '../../app/navigation/headerOptions';
import { useIsConnected } from '../../core/connectivity';
import type { ScreenProps } from '../../core/routes';
import { useUserId } from '../../core/store';
import { checkIsDedaVuv, type User, useUser, useUserOnline } from '../../data/app';
import { useTranslation } from '../../i18n';
import { useUserLastSeen } from '../../messaging/presence/useUserLastSeen';
import { DataHandlerView } from '../../ui/data-handler';
import { MenuButtons, Screen, ScrollView } from '../../ui/kit';
import { UserDetails } from './UserDetails';
import { UserHeader } from './UserHeader';
import { useUserActionButtons } from './useUserActionButtons';

/**
 * A component of its own, because hooks may not be called conditionally: this way the hook runs
 * only where the buttons are shown.
 */
const Actions = ({ userId, user }: { userId: string; user?: User }) => (
  <MenuButtons showTitleIndividually buttons={useUserActionButtons(userId, user)} />
);

/** What one user sees of another, or of themselves. */
export function UserPublicProfile({ route: { params } }: ScreenProps<'USER_PUBLIC_PROFILE'>) {
  const { userId } = params;
  const { t } = useTranslation();
  const me = useUserId();
  const [user] = useUser(userId, true);
  const isOnline = useUserOnline(userId, true);
  const lastSeen = useUserLastSeen(userId, true);
  const isDedaVuv = checkIsDedaVuv(userId);
  // Only a definite false counts as offline; a state that is not known yet does not.
  const isOffline = useIsConnected() === false;
  // Being online wins over the time last seen. The call has to stay above the early return, since
  // hooks must run in the same order on each render.
  useHeaderTitleOptions(
    t('client:user.profile.userProfile'),
    isOnline ? t('shared:common.online') : lastSeen,
  );
  // A user that is already at hand is shown offline too, and the page for isDedaVuv draws nothing
  // from the record.
  if (isOffline && !user && !isDedaVuv) {
    return (
      <Screen level="2">
        <DataHandlerView loading />
      </Screen>
    );
  }
  return (
    <Screen level="2">
      <ScrollView flex contentContainerStyle={layout.page}>
        <UserHeader userId={userId} user={user} isDedaVuv={isDedaVuv} />
        {!isDedaVuv && !!userId && userId !== me && <Actions userId={userId} user={user} />}
        {!isDedaVuv && <UserDetails userId={userId} user={user} />}
      </ScrollView>
    </Screen>
  );
}

const layout = StyleSheet.create({ page: { padding: 15, paddingTop: 12, gap: 20 } });
