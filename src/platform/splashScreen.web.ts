import type { SplashScreen } from './contracts';

export const splashScreen: SplashScreen = { keep: () => undefined, hide: () => undefined };
