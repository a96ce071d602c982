import { render } from '@testing-library/react';
import { createUserWithEmailAndPassword } from 'firebase/auth';
import { goOffline, goOnline } from 'firebase/database';
import { httpsCallable } from 'firebase/functions';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { openHostData } from '../../../server/hostData';
import { openTestServer, type TestServer } from '../../../server/testServer';
import { type Cloud, createCloud, getLocalServerSettings, setCloud } from '../../core/cloud';
import { getDatabase } from '../../core/cloud/data';
import { getPrivateChatId } from '../../core/privateChat';
import { setUserId, store } from '../../core/store';
import { i18n } from '../../i18n';
import { removeUser } from '../logout/removeUser';
import { getNavigation, NavigationContainer } from '../navigation/container';
import { createStackNavigator } from '../navigation/createStackNavigator';
import { notifications } from '.';
import { forgetLeftToken } from './token';
import { useNotifications } from './useNotifications';

type Listener = (event: object) => unknown;
interface Shown {
  content: { title?: string; body?: string; data: object };
  trigger: object;
}

/** What the app asks of the phone, and the push service behind it. */
const phone = vi.hoisted(() => ({
  hasNetwork: true,
  token: '',
  issued: 0,
  shown: [] as Shown[],
  arrive: undefined as Listener | undefined,
  press: undefined as Listener | undefined,
}));
vi.mock('./phoneKits', async () => ({ phoneKits: (await import('./firebaseKits')).firebaseKits }));
vi.mock('@react-native-firebase/messaging', () => ({
  getMessaging: () => ({}),
  getInitialNotification: async () => null,
  getToken: async () => (phone.token ||= `token${++phone.issued}`),
  deleteToken: async () => {
    if (!phone.hasNetwork) throw new Error('no network');
    phone.token = '';
  },
  onTokenRefresh: () => () => undefined,
  onNotificationOpenedApp: () => () => undefined,
  onMessage: (_: unknown, listener: Listener) => {
    phone.arrive = listener;
    return () => undefined;
  },
}));
vi.mock('expo-notifications', () => ({
  AndroidImportance: {},
  setNotificationHandler: () => undefined,
  requestPermissionsAsync: async () => ({ granted: true }),
  setNotificationChannelAsync: async () => null,
  setBadgeCountAsync: async () => true,
  dismissAllNotificationsAsync: async () => void phone.shown.splice(0),
  scheduleNotificationAsync: async (asked: Shown) => void phone.shown.push(asked),
  addNotificationResponseReceivedListener: (listener: Listener) => {
    phone.press = listener;
    return { remove: () => undefined };
  },
}));

let server: TestServer;
let cloud: Cloud;
beforeAll(async () => {
  await i18n.init({ lng: 'en' });
  server = await openTestServer();
  const settings = { projectId: 'demo-zund', ports: { ...server.ports }, remoteConfig: {} };
  cloud = createCloud(getLocalServerSettings(settings, '127.0.0.1'), 'phone');
  setCloud(cloud);
});
afterAll(async () => {
  await cloud.close();
  await server.close();
});

const signUp = async (name: string, auth = cloud.auth()) => {
  const { uid } = (await createUserWithEmailAndPassword(auth, `${name}@example.org`, 'long enough')).user;
  const host = openHostData(server.dataFolder);
  await host.cloud.realtime.update({
    [`users/${uid}/name`]: name,
    [`usersPrivate/${uid}`]: { username: name, protected: { confirmedEmail: true } },
  });
  host.close();
  return uid;
};

const Stack = createStackNavigator();
const Nothing = () => null;
function App() {
  useNotifications(notifications, true);
  return (
    <NavigationContainer>
      <Stack.Navigator>
        <Stack.Screen name="MAIN_STACK" component={Nothing} />
        <Stack.Screen name="MIDDLE_STACK" component={Nothing} />
      </Stack.Navigator>
    </NavigationContainer>
  );
}
const METRICS = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 0, left: 0, right: 0, bottom: 0 },
};
const open = (userId: string) => {
  setUserId(userId);
  return render(
    <Provider store={store}>
      <SafeAreaProvider initialMetrics={METRICS}>
        <App />
      </SafeAreaProvider>
    </Provider>,
  );
};

test('a message comes to who has the phone now, and its press opens the chat', async () => {
  const cleo = server.join();
  const cleoId = await signUp('cleo', cleo.auth);
  let sent = 0;
  /** The push service brings this phone what was sent to its token, and nothing else. */
  const write = async (userId: string, text: string) => {
    const campaignId = getPrivateChatId(userId, cleoId);
    const message = { campaignId, messageId: `m${++sent}`, message: { text }, build: '1' };
    await httpsCallable(cleo.functions, 'sendMessage')(message);
    const [last] = await server.outbox();
    if (last?.text !== text || !last.to.split(', ').includes(phone.token)) return false;
    phone.arrive?.({ notification: { title: last.subject, body: last.text }, ...last.data });
    return true;
  };
  const register = (userId: string) => expect.poll(() => write(userId, `to ${userId} ${sent}`)).toBe(true);

  const annaId = await signUp('anna');
  const anna = open(annaId);
  await register(annaId);
  await expect.poll(() => phone.shown.length).toBe(1);
  const [{ content, trigger } = {} as Shown] = phone.shown;
  expect(content).toMatchObject({ title: 'cleo', body: expect.stringContaining(annaId) });
  phone.press?.({ notification: { request: { content, trigger } } });
  await expect
    .poll(() => getNavigation()?.getCurrentRoute())
    .toMatchObject({
      name: 'MIDDLE_STACK',
      params: { params: { id: cleoId } },
    });

  phone.hasNetwork = false;
  goOffline(getDatabase(cloud));
  anna.unmount();
  await removeUser();
  expect(cloud.auth().currentUser).toBeNull();
  expect(phone).toMatchObject({ token: 'token1', shown: [] });

  phone.hasNetwork = true;
  goOnline(getDatabase(cloud));
  const benId = await signUp('ben');
  const ben = open(benId);
  await register(benId);
  expect(phone.token).toBe('token1');
  expect(await write(annaId, 'for Anna alone')).toBe(false);
  expect(await write(benId, 'for Ben')).toBe(true);

  // Nor does it come to a phone that nobody has signed in to since.
  phone.hasNetwork = false;
  ben.unmount();
  await removeUser();
  const stop = forgetLeftToken();
  phone.hasNetwork = true;
  await expect.poll(() => phone.token).toBe('');
  stop();
});
