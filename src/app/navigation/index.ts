/** Where screens and the app's start take every piece of the navigation; its own modules import one another directly. */
export { useIsFocused, useNavigationState } from '@react-navigation/native';
export { useNavigation } from '../../core/navigation';
export {
  getActiveRouteName,
  getNavigation,
  NavigationContainer,
  navigate,
  useScreenTacker,
} from './container';
export { createDrawerNavigator } from './createDrawerNavigator';
export { createStackModalNavigator } from './createStackModalNavigator';
export { createStackNavigator } from './createStackNavigator';
export * from './destinations';
export * from './header';
export {
  default as useNavigationCustomOptions,
  useHeaderTitleOptions,
  useSaveHeader,
  useUnsavedChangesHeader,
} from './headerOptions';
export * from './linking';
export { NavigationApp } from './NavigationApp';
export { RootStack } from './RootStack';
export { executeUnmounted, remountApp } from './remount';
export { Suspense } from './Suspense';
export { getPathFromState, getStateFromPath, useLinkingConfig } from './stateConversion';
export { useUnsavedChangesGuard } from './unsavedChanges';
export { useDrawerKeyboardController } from './useDrawerKeyboardController';
export { useModalCloser } from './useModalCloser';
