import { StyleSheet } from 'react-native';
import menu from '../../../../common/assets/images/menu/menu.png';
import { MAX_DRAWER_MESSAGES_BADGE } from '../../../core/clientConstants';
import { CONSUMING_NEW_MESSAGES, useSyncData } from '../../../core/syncData';
import { useTranslation } from '../../../i18n';
import { useMessagesUnreadCount } from '../../../messaging/messages/useMessagesUnreadCount';
import { BadgeCounter } from '../../../ui/kit/BadgeCounter';
import { Image } from '../../../ui/kit/Image';
import { View } from '../../../ui/kit/View';
import { useTheme } from '../../../ui/theme/ThemeProvider';
import { type Drawer, useBackOpensDrawer } from './useBackOpensDrawer';

/** The face and name of the button that opens the main drawer, with all that is unread elsewhere. */
export function DrawerIcon({ parentDrawer }: { parentDrawer?: Drawer }) {
  // What is read as it comes counts as unread for a moment.
  const [chatBeingRead] = useSyncData(CONSUMING_NEW_MESSAGES);
  const [unread] = useMessagesUnreadCount(chatBeingRead);
  useBackOpensDrawer(parentDrawer);
  return <DrawerIconView unread={unread} />;
}

export function DrawerIconView({ unread }: { unread: number }) {
  const { textBasicColor } = useTheme();
  const { t } = useTranslation();
  const name = t('client:template.header.menu');
  const news = t('client:chat.scrollToPresent.newMessages', {
    unreadCount: unread,
    formattedUnreadCount: String(unread),
  });
  return (
    <View
      role="img"
      aria-label={unread ? `${name}, ${news}` : name}
      style={[styles.box, unread > MAX_DRAWER_MESSAGES_BADGE && styles.wide]}
    >
      <Image source={menu} size={20} tintColor={textBasicColor} />
      <BadgeCounter counter={unread} max={MAX_DRAWER_MESSAGES_BADGE} style={styles.badge} />
    </View>
  );
}

// The badge grows to the right, so that the sign stays in its place and readable.
const styles = StyleSheet.create({
  box: { width: 30, paddingLeft: 5 },
  wide: { width: 40 },
  badge: { position: 'absolute', left: 14, top: 10 },
});
