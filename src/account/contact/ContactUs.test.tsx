/*
 * Sends the contact form from a signed-in account whose address is unusually long, and waits for
 * the success message. The server, the cloud and the English texts must be ready before the screen
 * is rendered, since the form takes the address from the account and the test finds its fields by
 * their labels.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createStackNavigator } from '@react-navigation/stack';
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { createUserWithEmailAndPassword } from 'firebase/auth';
import { Provider } from 'react-redux';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { openTestServer, type TestServer } from '../../../server/testServer';
import { type Cloud, createCloud, getLocalServerSettings, setCloud } from '../../core/cloud';
import { store } from '../../core/store';
import { Toast } from '../../core/toast';
import { i18n } from '../../i18n';
import { ContactUs } from './ContactUs';

let server: TestServer;
let cloud: Cloud;
beforeAll(async () => {
  await i18n.init({ lng: 'en' });
  server = await openTestServer();
  const settings = { projectId: 'demo-zund', ports: server.ports, remoteConfig: {} };
  cloud = createCloud(getLocalServerSettings(settings, '127.0.0.1'), 'contactUs');
  setCloud(cloud);
});
afterAll(async () => {
  cleanup();
  await cloud.close();
  await server.close();
});

/**
 * The route carries no params, so the form falls back to its own default context.
 */
const Stack = createStackNavigator<{ CONTACT_US: undefined }>();

test('who has a long address can ask for help with it', async () => {
  const email = `${'x'.repeat(48)}@example.org`;
  // Creating the account signs it in too, which is what fills the address in below.
  await createUserWithEmailAndPassword(cloud.auth(), email, 'long enough');
  const success = vi.spyOn(Toast, 'success');
  // After sending, the screen goes back, but this stack has nothing beneath it; the handler
  // swallows that unhandled action.
  render(
    <Provider store={store}>
      <NavigationContainer onUnhandledAction={() => undefined}>
        <Stack.Navigator>
          <Stack.Screen name="CONTACT_US" component={ContactUs as never} />
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>,
  );
  expect(screen.getByLabelText<HTMLInputElement>('E-mail').value).toBe(email);
  fireEvent.change(screen.getByLabelText('Message'), { target: { value: 'No mail comes' } });
  act(() => screen.getByText('SEND').click());
  await waitFor(() => expect(success).toHaveBeenCalledWith('Message sent! Thanks for contacting us!'));
});
