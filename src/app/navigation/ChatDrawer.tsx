import type { DrawerNavigationOptions } from '@react-navigation/drawer';
import { useIsFocused } from '@react-navigation/native';
import { useDeferredValue, useLayoutEffect } from 'react';
import { useWindowDimensions } from 'react-native';
import { CHAT_TYPES } from '../../core/chatEnums';
import { getDrawerWidth, getPanelWidth } from '../../core/layout';
import { getPrivateChatId } from '../../core/privateChat';
import { getUserId } from '../../core/store';
import { ROUTE_SELECTED_CAMPAIGN, setSyncData } from '../../core/syncData';
import { useTranslation } from '../../i18n';
import { PageBoundary } from '../../ui/data-handler/PageBoundary';
import { useIsLargeScreen } from '../../ui/kit/largeScreen';
import { useTheme } from '../../ui/theme/ThemeProvider';
import { createDrawerNavigator } from './createDrawerNavigator';
import { createStackNavigator } from './createStackNavigator';
import { CampaignDetails } from './screens/campaigns';
import { useStackEntries } from './stackEntries';

const Drawer = createDrawerNavigator();
const Stack = createStackNavigator();

const ChatStack = () => <Stack.Navigator>{useStackEntries(['CHAT'])}</Stack.Navigator>;

/** The chat that they stand beside is drawn first. */
const Details = ({ campaignId }: { campaignId: string | undefined }) => (
  <PageBoundary of={campaignId}>
    <CampaignDetails campaignId={useDeferredValue(campaignId)} />
  </PageBoundary>
);

interface Props {
  /** `id` is the campaign's, or in a private chat the other user's. */
  route: { params?: { type?: number; id?: string } };
}

/** A chat with the campaign's details at its right. */
export function ChatDrawer({ route: { params } }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const isLarge = useIsLargeScreen();
  const { width } = useWindowDimensions();
  const isCampaign = params?.type !== CHAT_TYPES.PRIVATE_CHAT;
  const chatId = isCampaign ? params?.id : getPrivateChatId(getUserId(), params?.id);
  // Also an address and the browser's arrows lead from chat to chat.
  useLayoutEffect(() => setSyncData(ROUTE_SELECTED_CAMPAIGN, chatId), [chatId]);
  const isInFront = useIsFocused();
  const screenOptions: DrawerNavigationOptions = {
    drawerType: isLarge ? 'permanent' : 'slide',
    drawerPosition: 'right',
    overlayColor: theme.transparent,
    headerShown: false,
    swipeEnabled: isCampaign,
    drawerStyle: {
      width: isLarge ? (isCampaign ? getPanelWidth(width) : 0) : getDrawerWidth(width),
      backgroundColor: theme.backgroundBasicColor3,
      borderLeftColor: theme.backgroundBasicColor4,
    },
  };
  return (
    <Drawer.Navigator
      id="CHAT_DRAWER"
      drawerRole="complementary"
      drawerLabel={t('client:report.contexts.campaign')}
      // A panel lies over the details, and beside the chat.
      isDrawerCovered={!isInFront}
      screenOptions={screenOptions}
      drawerContent={() => isCampaign && <Details campaignId={params?.id} />}
    >
      <Drawer.Screen name="CHAT_STACK" component={ChatStack} />
    </Drawer.Navigator>
  );
}
