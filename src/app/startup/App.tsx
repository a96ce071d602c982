import { StatusBar as SystemStatusBar } from 'expo-status-bar';
import { memo, useContext, useEffect, useMemo } from 'react';
import { type EdgeInsets, SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useIsConnected } from '../../core/connectivity';
import { catchInternalError } from '../../core/errors';
import { checkIsDark } from '../../core/layout/checkIsDark';
import { handleDeepLinkUrl } from '../../core/links';
import { persist } from '../../core/persist';
import { startStorageMessages } from '../../core/storageCheck';
import { SECOND } from '../../core/time';
import { splashScreen } from '../../platform/splashScreen';
import { watchSleep } from '../../platform/wake';
import { ImageSelector } from '../../ui/images/ImageSelector';
import { WindowInsets } from '../../ui/kit/Layer';
import { DialogRoots } from '../../ui/modal/DialogRoots';
import { useTheme } from '../../ui/theme/ThemeProvider';
import { AdBannerTop, useHasTopBanner } from '../ads/AdBannerTop';
import { startAds } from '../ads/startAds';
import { prepareSignIn } from '../navigation/loadSignedIn';
import { NavigationApp } from '../navigation/NavigationApp';
import { registerForLinks } from './links';
import { MinVersionChecker } from './MinVersionChecker';
import { StatusBar } from './StatusBar';
import { UpdateChecker } from './UpdateChecker';
import { useIdentifiedUser } from './useIdentifiedUser';
import { getUserActive } from './userActive';

/** What the offline bar or an advertisement covers of the screen's edge, the screens below it need not keep clear. */
const useInsetsBelowStatusBar = (insets: EdgeInsets | null) => {
  const hasBanner = useHasTopBanner();
  const isCovered = !useIsConnected() || hasBanner;
  return useMemo(() => (insets && isCovered ? { ...insets, top: 0 } : insets), [insets, isCovered]);
};

const Common = memo(function Common() {
  const insets = useContext(SafeAreaInsetsContext);
  return (
    <WindowInsets.Provider value={insets}>
      <StatusBar />
      <AdBannerTop />
      <SafeAreaInsetsContext.Provider value={useInsetsBelowStatusBar(insets)}>
        <NavigationApp />
      </SafeAreaInsetsContext.Provider>
    </WindowInsets.Provider>
  );
});

/**
 * Who signs in on a phone would wait for the first screens and their data: they come while the form is filled in. Who is
 * signed in has a screen of their own to wait for first.
 */
const useSignedInAtHand = () => {
  useEffect(() => {
    const load = async () => {
      await persist(prepareSignIn);
      await persist(() => Promise.all([import('../../campaigns/menu'), import('../home/Home')]));
    };
    const timer = setTimeout(() => void load(), getUserActive() ? 5 * SECOND : SECOND);
    return () => clearTimeout(timer);
  }, []);
};

/** The app's body: a logout takes it down and builds it afresh. */
export function App() {
  const theme = useTheme();
  useIdentifiedUser();
  useSignedInAtHand();
  useEffect(watchSleep, []);
  useEffect(() => {
    splashScreen.hide();
    startStorageMessages();
    startAds().catch(catchInternalError('startAds'));
    return registerForLinks(handleDeepLinkUrl);
  }, []);
  return (
    <>
      <SystemStatusBar style={checkIsDark(theme) ? 'light' : 'dark'} />
      <MinVersionChecker>
        <Common />
        <UpdateChecker />
      </MinVersionChecker>
      <DialogRoots />
      <ImageSelector />
    </>
  );
}
