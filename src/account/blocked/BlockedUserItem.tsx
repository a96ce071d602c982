/*
 * Shows one blocked person as a row that leads to their profile and has a button to lift the
 * block. The button first asks for confirmation, and only then does `unblock` run the change. The
 * row does not remove itself: it goes when the contact no longer matches the query behind the
 * list.
 */
import upperFirst from 'lodash/upperFirst';
import { StyleSheet } from 'react-native';
import { getSyncTimestamp } from '../../core/clock';
import { useNavigation } from '../../core/navigation';
import { Toast } from '../../core/toast';
import { getUserName, useUser } from '../../data/app';
import { useTranslation } from '../../i18n';
import dayjs from '../../i18n/dates';
import { AvatarUser } from '../../ui/avatar';
import { Button, ListItem, View } from '../../ui/kit';
import { confirmBlockUser } from '../profile/confirmBlockUser';
import { useBlockUser } from '../profile/useBlockUser';

/**
 * The user may not be loaded yet: the title is then empty, while the picture and the button
 * already work from `userId`. Without `blockedAt` there is no description. The date is worded
 * relative to the synced clock, not the device's own.
 */
export function BlockedUserItem({ userId, blockedAt }: { userId: string; blockedAt?: Date }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [user] = useUser(userId);
  const [changeBlock, isChanging] = useBlockUser(userId, 'BlockedUserItem unblock');
  const unblock = async () => {
    // The toast needs a truthy answer from `changeBlock`; after any other the row stays silent.
    if (await changeBlock(false)) Toast.success(t('client:settings.blockedUsers.userUnblocked'));
  };
  return (
    <ListItem
      onPress={() => navigation.navigate('USER_PUBLIC_PROFILE', { userId })}
      left={
        <View mr={12}>
          <AvatarUser userId={userId} />
        </View>
      }
      title={user?.name ?? ''}
      titleNumberOfLines={1}
      description={blockedAt && upperFirst(dayjs(blockedAt).calendar(getSyncTimestamp()))}
      middleContainerStyle={layout.beside}
      action={
        <Button
          size="tiny"
          status="basic"
          appearance="outline"
          loading={isChanging}
          disabled={isChanging}
          accessibilityLabel={t('client:user.actions.unblock')}
          onPress={() => confirmBlockUser(true, getUserName(userId, user), () => void unblock())}
          style={layout.action}
        >
          {!isChanging && t('client:user.actions.unblock')}
        </Button>
      }
    />
  );
}

/**
 * The label is left out while a change runs, and the least width and height keep the button from
 * shrinking then.
 */
const layout = StyleSheet.create({
  beside: { paddingRight: 45 },
  // Ends where the row's texts would.
  action: { minWidth: 84, minHeight: 32, marginRight: 5 },
});
