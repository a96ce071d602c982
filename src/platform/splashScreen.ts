import * as Splash from 'expo-splash-screen';
import type { SplashScreen } from './contracts';

export const splashScreen: SplashScreen = {
  keep: () => {
    Splash.setOptions({ fade: true });
    // Fails when the screen has gone already.
    void Splash.preventAutoHideAsync().catch(() => undefined);
  },
  hide: Splash.hide,
};
