import type { DrawerNavigationOptions } from '@react-navigation/drawer';
import { useWindowDimensions } from 'react-native';
import { isWeb } from '../../core/env';
import { getDrawerWidth } from '../../core/layout';
import { useTranslation } from '../../i18n';
import { PageBoundary } from '../../ui/data-handler/PageBoundary';
import { useIsLargeScreen } from '../../ui/kit/largeScreen';
import { useTheme } from '../../ui/theme/ThemeProvider';
import { HomeHeader } from '../home/HomeHeader';
import { useBackgroundWork } from './backgroundWork';
import { createDrawerNavigator } from './createDrawerNavigator';
import { createStackNavigator } from './createStackNavigator';
import { MainPart } from './MainPart';
import { MiddleStack } from './MiddleStack';
import { SCREENS } from './screens';
import { MainMenu } from './screens/campaigns';
import { type StackEntry, useStackEntries } from './stackEntries';
import { LookingForPlayersFiltersStack } from './stacks';

const Drawer = createDrawerNavigator();
const Stack = createStackNavigator();

const HOME_ROUTES: StackEntry[] = [{ name: 'WELCOME', options: { header: () => <HomeHeader /> } }];
const WelcomeStack = () => <Stack.Navigator>{useStackEntries(HOME_ROUTES)}</Stack.Navigator>;

const LISTING_ROUTES: StackEntry[] = [
  'LOOKING_FOR_PLAYERS',
  { name: 'LOOKING_FOR_PLAYERS_FILTERS_STACK', kind: 'ModalStack', component: LookingForPlayersFiltersStack },
];
const LFPStack = () => <Stack.Navigator>{useStackEntries(LISTING_ROUTES)}</Stack.Navigator>;

const drawMenu = () => (
  <PageBoundary>
    <MainMenu />
  </PageBoundary>
);

/** The frame of the signed-in app: the menu with the chat list, and beside it the home screen, a chat or the listings. */
export function MainMenuDrawer() {
  const theme = useTheme();
  const { t } = useTranslation();
  const isLarge = useIsLargeScreen();
  const { width } = useWindowDimensions();
  useBackgroundWork();
  const screenOptions: DrawerNavigationOptions = {
    drawerType: isLarge ? 'permanent' : 'slide',
    overlayColor: theme.transparent,
    headerShown: false,
    drawerStyle: {
      width: getDrawerWidth(width),
      backgroundColor: theme.backgroundBasicColor3,
      borderRightColor: theme.backgroundBasicColor4,
    },
  };
  return (
    <Drawer.Navigator
      id="MAIN_STACK"
      // From the listings back to the chat that one came from. A browser counts every visit, a phone each place once.
      backBehavior={isWeb ? 'fullHistory' : 'history'}
      drawerRole="navigation"
      drawerLabel={t('client:template.header.menu')}
      screenLayout={MainPart}
      screenOptions={screenOptions}
      drawerContent={drawMenu}
    >
      <Drawer.Screen name="WELCOME_STACK" component={WelcomeStack} />
      <Drawer.Screen name="COMING_SOON" component={SCREENS.COMING_SOON.component} />
      <Drawer.Screen name="MIDDLE_STACK" component={MiddleStack} />
      <Drawer.Screen name="LOOKING_FOR_PLAYERS_STACK" component={LFPStack} />
    </Drawer.Navigator>
  );
}
