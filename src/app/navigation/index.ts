/** What screens need of the frame; its own modules import one another directly. */
export { useIsFocused } from '@react-navigation/native';
export { navigateToChat, useIsAnyDrawerOpen } from './destinations';
export { default as useNavigationCustomOptions, useHeaderTitleOptions } from './headerOptions';
export { tellPressed, usePressedHere } from './pressedHere';
export { useDrawerKeyboardController } from './useDrawerKeyboardController';
export { useReturn } from './useReturn';
