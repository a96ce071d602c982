import { type ReactNode, useState } from 'react';
import { Animated, Easing, type ImageSourcePropType, Pressable, StyleSheet } from 'react-native';
import d4 from '../../../common/assets/images/dice/d4.png';
import d6 from '../../../common/assets/images/dice/d6.png';
import d8 from '../../../common/assets/images/dice/d8.png';
import d10 from '../../../common/assets/images/dice/d10.png';
import d12 from '../../../common/assets/images/dice/d12.png';
import d20 from '../../../common/assets/images/dice/d20.png';
import rollDicePad from '../../../common/assets/images/menu/roll-dice-pad.png';
import { isMobile } from '../../core/env';
import { checkIsDark } from '../../core/layout/checkIsDark';
import { pulse } from '../../platform/pulse';
import { Icon, Image, Text, useIsLargeScreen, useTheme, View } from '../../ui/kit';
import { IN_FRAME } from '../../ui/kit/Text';
import { isMotionReduced } from '../../ui/theme/motion';
import type { Theme } from '../../ui/theme/processTheme';

const DICE: Record<string, ImageSourcePropType> = { d4, d6, d8, d10, d12, d20 };

/** The lower edge, onto which a key sinks. */
const EDGE = 2;

const getEdge = (theme: Theme) => (checkIsDark(theme) ? 'rgba(0, 0, 0, 0.4)' : 'rgba(46, 42, 51, 0.16)');

interface KeyProps {
  /** Spoken. */
  label: string;
  color?: string;
  edge?: string;
  /** In heights of a common key. */
  size?: number;
  disabled?: boolean;
  onPress: () => void;
  children: ReactNode;
}

function Key({ label, color, edge, size = 1, disabled, onPress, children }: KeyProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={disabled}
      onPressIn={pulse}
      onPress={onPress}
      style={({ pressed }) => [
        layout.key,
        { flex: size, backgroundColor: color, borderBottomColor: edge },
        pressed && layout.sunk,
      ]}
    >
      {children}
    </Pressable>
  );
}

interface DicePadButtonProps {
  /** As it stands on the key. */
  name: string;
  /** There is room for its name alone. */
  isTight?: boolean;
  onPress: () => void;
}

/** A digit, a die by its picture, or a word. */
export function DicePadButton({ name, isTight, onPress }: DicePadButtonProps) {
  const theme = useTheme();
  const isLarge = useIsLargeScreen();
  const key = { label: name, edge: getEdge(theme), onPress };
  if (/^\d$/.test(name)) {
    const color = checkIsDark(theme) ? theme.colorBasicTransparent200 : theme.backgroundBasicColor1;
    return (
      <Key {...key} color={color}>
        <Text {...IN_FRAME} category="h5">
          {name}
        </Text>
      </Key>
    );
  }
  const picture = DICE[name];
  if (!picture) {
    return (
      <Key {...key} color={theme.colorWarningTransparent200}>
        <Text {...IN_FRAME} category="s1" status="warning">
          {name}
        </Text>
      </Key>
    );
  }
  return (
    <Key {...key} color={checkIsDark(theme) ? theme.backgroundBasicColor3 : theme.backgroundBasicColor4}>
      {!isTight && <Image source={picture} size={isLarge ? 22 : 30} resizeMode="contain" />}
      <Text {...IN_FRAME} category="s2">
        {name}
      </Text>
    </Key>
  );
}

/** Where no key stands. */
export const DicePadSpacer = () => <View flex style={layout.space} />;

type NamedKeyProps = Pick<KeyProps, 'label' | 'onPress' | 'disabled'>;

export function DeleteKey(props: NamedKeyProps) {
  const theme = useTheme();
  return (
    <Key {...props} color={theme.colorDangerTransparent300} edge={getEdge(theme)}>
      <Icon name="backspace-outline" size={22} fill={theme.textDangerColor} />
    </Key>
  );
}

/** Its die turns once while the pad goes down. */
export function RollKey({ onPress, disabled, ...rest }: NamedKeyProps) {
  const theme = useTheme();
  const [turn] = useState(() => new Animated.Value(0));
  const roll = () => {
    turn.setValue(0);
    if (!isMotionReduced()) {
      Animated.timing(turn, {
        toValue: 1,
        duration: 250,
        easing: Easing.out(Easing.cubic),
        useNativeDriver: isMobile,
      }).start();
    }
    onPress();
  };
  const rotate = turn.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '360deg'] });
  return (
    <Key
      {...rest}
      size={2}
      disabled={disabled}
      color={disabled ? theme.colorBasicTransparent300 : theme.colorPrimary500}
      edge={disabled ? 'transparent' : theme.colorPrimary700}
      onPress={roll}
    >
      <Animated.View style={{ transform: [{ rotate }] }}>
        <Image
          source={rollDicePad}
          size={44}
          tintColor={disabled ? theme.textDisabledColor : theme.colorBasic100}
        />
      </Animated.View>
    </Key>
  );
}

const layout = StyleSheet.create({
  space: { borderBottomWidth: EDGE, borderBottomColor: 'transparent' },
  key: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    borderRadius: 10,
    borderBottomWidth: EDGE,
  },
  sunk: { borderBottomWidth: 0, marginTop: EDGE },
});
