import { StyleSheet } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { PersistGate } from 'redux-persist/integration/react';
import { startCloud } from '../core/cloud';
import { catchInternalError } from '../core/errors';
import { startMonitoring } from '../core/monitoring';
import { persistor, store } from '../core/store';
import { startTexts } from '../i18n';
import { GestureRoot } from '../platform/gestureRoot';
import { splashScreen } from '../platform/splashScreen';
import { KeyboardRoom } from '../ui/kit/KeyboardRoom';
import { ToastContainer } from '../ui/kit/toast';
import { ThemeProvider } from '../ui/theme';
import { NavigationContainer } from './navigation/container';
import { RootStack } from './navigation/RootStack';
import { Suspense } from './navigation/Suspense';
import { App } from './startup/App';
import { AppLoader } from './startup/AppLoader';

startMonitoring().catch(catchInternalError('startMonitoring'));
splashScreen.keep();
// These come over the network, so they are asked for before anything is drawn. Whoever needs them hears of a failure.
startCloud().catch(() => undefined);
startTexts().catch(() => undefined);

interface Props {
  /** The system runs the script without a screen, to handle a push in the background. */
  isHeadless?: boolean;
}

/** The frame around every screen. What lies above `RootStack` lives as long as the process. */
export const MobileIndex = ({ isHeadless }: Props) =>
  isHeadless ? null : (
    <GestureRoot style={styles.fill}>
      <Provider store={store}>
        <SafeAreaProvider initialMetrics={initialWindowMetrics}>
          <KeyboardRoom>
            <ThemeProvider>
              <PersistGate persistor={persistor}>
                <NavigationContainer>
                  <AppLoader>
                    <RootStack>
                      <Suspense>
                        <App />
                      </Suspense>
                    </RootStack>
                  </AppLoader>
                </NavigationContainer>
              </PersistGate>
              <ToastContainer />
            </ThemeProvider>
          </KeyboardRoom>
        </SafeAreaProvider>
      </Provider>
    </GestureRoot>
  );

const styles = StyleSheet.create({ fill: { flex: 1 } });
