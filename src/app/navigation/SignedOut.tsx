import { useEffect } from 'react';
import { isAndroid } from '../../core/env';
import { forgetLeftToken } from '../notifications/token';
import { createStackNavigator } from './createStackNavigator';
import { MainPart } from './MainPart';
import type { ScreenOptions } from './screenOptions';
import { getStackEntries, useStackEntries } from './stackEntries';

const Stack = createStackNavigator();

const HEADERLESS: ScreenOptions = { headerShown: false };
/** Only the screens' own arrows lead out of the sign-in. */
const NO_SWIPE: ScreenOptions = { gestureEnabled: false };

/** The two popups stand here again: the signed-in app mounts its own only for active users. */
const ROUTES = getStackEntries('AUTH_STACK', {
  LOGIN: { options: HEADERLESS },
  FORGOT_PASSWORD: { options: HEADERLESS },
  AUTH_INITIAL_SETUP: { options: HEADERLESS },
  AUTH_VERIFY_EMAIL: { options: HEADERLESS },
  AUTH_EMAIL_SIGN_UP: { options: HEADERLESS },
  CONTACT_US: { kind: 'PopupScreen', popupOptions: { fitContent: true, modalStyle: 'template' } },
  IMAGE_EDITOR: { kind: 'PopupScreen', options: isAndroid ? { animation: 'none' } : undefined },
});

const AuthStack = () => <Stack.Navigator screenOptions={NO_SWIPE}>{useStackEntries(ROUTES)}</Stack.Navigator>;

export function SignedOut() {
  useEffect(forgetLeftToken, []);
  return (
    <Stack.Navigator screenLayout={MainPart}>
      <Stack.Screen name="AUTH_STACK" component={AuthStack} options={HEADERLESS} />
    </Stack.Navigator>
  );
}
