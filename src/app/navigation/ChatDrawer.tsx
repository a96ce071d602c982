import type { DrawerNavigationOptions } from '@react-navigation/drawer';
import { CHAT_TYPES } from '../../core/chatEnums';
import { DRAWER_WIDTH, MODAL_WIDTH } from '../../core/layout';
import { useIsLargeScreen } from '../../ui/kit/largeScreen';
import { useTheme } from '../../ui/theme/ThemeProvider';
import { createDrawerNavigator } from './createDrawerNavigator';
import { createStackNavigator } from './createStackNavigator';
import { CampaignDetails } from './screens/campaigns';
import { useStackEntries } from './stackEntries';

const Drawer = createDrawerNavigator();
const Stack = createStackNavigator();

const ChatStack = () => <Stack.Navigator>{useStackEntries(['CHAT'])}</Stack.Navigator>;

interface Props {
  /** `id` is the campaign's, or in a private chat the other user's. */
  route: { params?: { type?: number; id?: string } };
}

/** A chat with the campaign's details at its right. */
export function ChatDrawer({ route: { params } }: Props) {
  const theme = useTheme();
  const isLarge = useIsLargeScreen();
  const isCampaign = params?.type !== CHAT_TYPES.PRIVATE_CHAT;
  const largeWidth = isCampaign ? MODAL_WIDTH : 0;
  const screenOptions: DrawerNavigationOptions = {
    drawerType: isLarge ? 'permanent' : 'slide',
    drawerPosition: 'right',
    overlayColor: theme.transparent,
    headerShown: false,
    swipeEnabled: isCampaign,
    drawerStyle: {
      width: isLarge ? largeWidth : DRAWER_WIDTH,
      backgroundColor: theme.backgroundBasicColor3,
      borderLeftColor: theme.backgroundBasicColor4,
    },
  };
  return (
    <Drawer.Navigator
      id="CHAT_DRAWER"
      screenOptions={screenOptions}
      drawerContent={() => isCampaign && <CampaignDetails campaignId={params?.id} />}
    >
      <Drawer.Screen name="CHAT_STACK" component={ChatStack} />
    </Drawer.Navigator>
  );
}
