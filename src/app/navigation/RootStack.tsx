import { memo, type ReactNode } from 'react';
import { createStackNavigator } from './createStackNavigator';
import {
  TEMPLATE_ROUTE_APP,
  TEMPLATE_ROUTE_LOADING,
  TEMPLATE_ROUTE_LOGOUT,
  TEMPLATE_ROUTE_UPDATER,
} from './linking';
import { Loading, Logout, Updater } from './screens/root';

const Root = createStackNavigator();
const HEADERLESS = { headerShown: false };

/** The outermost routes: a reset to one of them takes the whole app down, and a reset to the app's builds it afresh. */
export const RootStack = memo(function RootStack({ children }: { children: ReactNode }) {
  return (
    <Root.Navigator detachInactiveScreens>
      <Root.Screen name={TEMPLATE_ROUTE_APP} options={HEADERLESS}>
        {() => children}
      </Root.Screen>
      <Root.Screen name={TEMPLATE_ROUTE_LOADING} component={Loading} options={HEADERLESS} />
      <Root.Screen name={TEMPLATE_ROUTE_LOGOUT} component={Logout} options={HEADERLESS} />
      <Root.Screen name={TEMPLATE_ROUTE_UPDATER} component={Updater} options={{ title: 'Update' }} />
    </Root.Navigator>
  );
});
RootStack.displayName = 'RootStack';
