import { DrawerActions, useNavigation } from '@react-navigation/native';
import { createContext, isValidElement, type ReactElement, type ReactNode, useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { isIOS } from '../../../core/env';
import { useTranslation } from '../../../i18n';
import { Icon } from '../../../ui/kit/Icon';
import { useIsLargeScreen } from '../../../ui/kit/largeScreen';
import { type KitTouchableProps, TouchableOpacity } from '../../../ui/kit/Touchable';
import { useTheme } from '../../../ui/theme/ThemeProvider';
import { useDrawerIcon } from '../drawerIcon';
import { useModalCloser } from '../useModalCloser';
import { useIsFirstRoute } from './useIsFirstRoute';

interface HeaderIconProps extends KitTouchableProps {
  /** The name of a kit icon, or what to draw in its place. */
  icon?: string | ReactElement | (() => ReactNode);
  fill?: string;
}

/** Whether the header's signs lie on a picture. */
export const OnPicture = createContext(false);

function HeaderIcon({ icon, fill, style, ...rest }: HeaderIconProps) {
  const { textBasicColor, backgroundBasicColor1, colorBasicTransparent200 } = useTheme();
  const isOnPicture = useContext(OnPicture);
  return (
    <TouchableOpacity
      activeOpacity={0.5}
      hoverColor={isOnPicture ? undefined : colorBasicTransparent200}
      {...rest}
      style={[styles.target, style]}
    >
      {isOnPicture && <View style={[styles.ground, { backgroundColor: `${backgroundBasicColor1}CC` }]} />}
      {typeof icon === 'string' ? (
        <Icon name={icon} fill={fill ?? textBasicColor} />
      ) : isValidElement(icon) ? (
        icon
      ) : (
        icon?.()
      )}
    </TouchableOpacity>
  );
}

export const HeaderLeftIcon = (props: HeaderIconProps) => (
  <HeaderIcon {...props} style={[styles.left, props.style]} />
);

export const HeaderRight = (props: HeaderIconProps) => (
  <HeaderIcon {...props} style={[styles.right, props.style]} />
);

const useLabel = (name: 'back' | 'close' | 'menu') => useTranslation().t(`client:template.header.${name}`);

const BACK_ICON = isIOS ? 'arrow-ios-back' : 'arrow-back';

export function HeaderLeftIconArrow(props: HeaderIconProps) {
  const navigation = useNavigation();
  return (
    <HeaderLeftIcon
      icon={BACK_ICON}
      onPress={() => navigation.goBack()}
      accessibilityLabel={useLabel('back')}
      {...props}
    />
  );
}

export function HeaderLeftIconMenu() {
  const navigation = useNavigation();
  // Nearer than the menu lies a chat's own drawer, with the campaign's details.
  const drawer = navigation.getParent('MAIN_STACK') ?? navigation;
  return (
    <HeaderLeftIcon
      icon={useDrawerIcon()}
      onPress={() => drawer.dispatch(DrawerActions.toggleDrawer())}
      accessibilityLabel={useLabel('menu')}
    />
  );
}

/** Closes a modal from its first screen. */
export function HeaderLeftIconBack() {
  const navigation = useNavigation();
  return (
    <HeaderLeftIcon
      icon={useIsLargeScreen() ? 'close' : 'arrow-ios-downward-outline'}
      onPress={() => navigation.goBack()}
      accessibilityLabel={useLabel('close')}
    />
  );
}

/** Closes the whole modal stack from a deeper screen. */
export function HeaderRightModal(props: HeaderIconProps) {
  const { textHintColor } = useTheme();
  const isFirst = useIsFirstRoute();
  const close = useModalCloser();
  const label = useLabel('close');
  // There the left side does the same.
  if (isFirst) return null;
  return (
    <HeaderRight icon="close" fill={textHintColor} onPress={close} accessibilityLabel={label} {...props} />
  );
}

// Icons stand 15 from the header's edge, in a target of 44.
const styles = StyleSheet.create({
  target: {
    minWidth: 44,
    minHeight: 44,
    padding: 10,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
  },
  ground: { position: 'absolute', width: 36, height: 36, borderRadius: 18 },
  left: { marginLeft: 5 },
  right: { marginRight: 5 },
});
