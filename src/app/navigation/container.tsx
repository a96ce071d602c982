import {
  DefaultTheme,
  NavigationContainer as LibraryContainer,
  type NavigationAction,
  type NavigationContainerRef,
} from '@react-navigation/native';
import { type ComponentProps, createRef, useMemo, useState } from 'react';
import buildConfig from '../../core/env';
import { registerHost } from '../../core/host';
import { logger } from '../../core/logger';
import type { Destination, RouteParams } from '../../core/routes';
import { useTheme } from '../../ui/theme/ThemeProvider';
import { type RouteState, useLinkingConfig } from './stateConversion';

export const navigationRef = createRef<NavigationContainerRef<RouteParams>>();
export const isReadyRef: { current?: boolean } = {};

// For a developer's console and for journeys. Written whole, so that the bundler leaves it out of a release.
if (process.env.EXPO_PUBLIC_ENV !== 'prod') Object.assign(globalThis, { zundNavigation: navigationRef });

/** For code outside screens; nothing until the container is ready. */
export const getNavigation = () => (isReadyRef.current && navigationRef.current) || undefined;

let isHandled = true;
const noteUnhandled = ({ type, payload }: NavigationAction) => {
  isHandled = false;
  // Without the parameters, where the code of an invitation may stand.
  logger.info('no navigator for', type, payload && 'name' in payload ? payload.name : undefined);
};

/** Dropped, with false, while no navigator knows the route: before the start and, for most routes, before the sign-in. */
export const navigate = (...destination: Destination) => {
  const navigation = getNavigation();
  isHandled = !!navigation;
  navigation?.navigate(...destination);
  return isHandled;
};
registerHost({ navigate });

const getActiveRouteName = (state?: RouteState): string | undefined => {
  const route = state?.routes[state.index ?? state.routes.length - 1];
  return route?.state ? getActiveRouteName(route.state) : route?.name;
};

const createScreenTracker = () => {
  let last: string | undefined;
  return (state?: RouteState) => {
    const name = getActiveRouteName(state);
    if (name && name !== last) logger.routeChange(name);
    last = name;
  };
};

export const useScreenTacker = () => useState(createScreenTracker)[0];

export const useNavigationTheme = () => {
  const theme = useTheme();
  return useMemo(
    () => ({
      ...DefaultTheme,
      colors: {
        primary: theme.colorPrimary500,
        background: theme.backgroundBasicColor2,
        card: theme.backgroundBasicColor4,
        text: theme.textBasicColor,
        border: theme.borderBasicColor1,
        notification: theme.colorPrimary500,
      },
    }),
    [theme],
  );
};

const documentTitle = { formatter: () => buildConfig.DISPLAY_NAME };

export function NavigationContainer({ onReady, ...rest }: ComponentProps<typeof LibraryContainer>) {
  const trackScreen = useScreenTacker();
  const linking = useLinkingConfig();
  const theme = useNavigationTheme();
  const handleReady = () => {
    isReadyRef.current = true;
    onReady?.();
  };
  return (
    <LibraryContainer
      documentTitle={documentTitle}
      // A notification opens a chat also from a popup, which stands beside the chats and not above them.
      navigationInChildEnabled
      onUnhandledAction={noteUnhandled}
      {...rest}
      onStateChange={trackScreen}
      linking={linking}
      ref={navigationRef}
      onReady={handleReady}
      theme={theme}
    />
  );
}
NavigationContainer.displayName = 'NavigationContainer';
