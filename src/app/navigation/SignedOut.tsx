import { isAndroid } from '../../core/env';
import { createStackNavigator } from './createStackNavigator';
import type { ScreenOptions } from './screenOptions';
import { type StackEntry, useStackEntries } from './stackEntries';

const Stack = createStackNavigator();

const HEADERLESS: ScreenOptions = { headerShown: false };
/** Only the screens' own arrows lead out of the sign-in. */
const NO_SWIPE: ScreenOptions = { gestureEnabled: false };

/** The two popups stand here again: the signed-in app mounts its own only for active users. */
const SCREENS: StackEntry[] = [
  { name: 'LOGIN', options: HEADERLESS },
  { name: 'FORGOT_PASSWORD', options: HEADERLESS },
  { name: 'AUTH_INITIAL_SETUP', options: HEADERLESS },
  { name: 'AUTH_VERIFY_EMAIL', options: HEADERLESS },
  { name: 'AUTH_EMAIL_SIGN_UP', options: HEADERLESS },
  { name: 'CONTACT_US', kind: 'PopupScreen', popupOptions: { fitContent: true, modalStyle: 'template' } },
  { name: 'IMAGE_EDITOR', kind: 'PopupScreen', options: isAndroid ? { animation: 'none' } : undefined },
];

const AuthStack = () => (
  <Stack.Navigator screenOptions={NO_SWIPE}>{useStackEntries(SCREENS)}</Stack.Navigator>
);

export const SignedOut = () => (
  <Stack.Navigator>
    <Stack.Screen name="AUTH_STACK" component={AuthStack} options={HEADERLESS} />
  </Stack.Navigator>
);
