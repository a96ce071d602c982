import { createNavigatorFactory } from '@react-navigation/native';
import type { StackNavigatorProps } from '@react-navigation/stack';
import { Children, type ComponentType, isValidElement, type ReactNode } from 'react';
import { useIsLargeScreen } from '../../ui/kit/largeScreen';
import { useTheme } from '../../ui/theme/ThemeProvider';
import { BaseStackNavigator } from './BaseStackNavigator';
import { getStackOptions } from './presets';
import { getKindPreset, SCREEN_KINDS, type StackScreenProps } from './screenKinds';
import { getEvaluatedScreenProps, type ScreenOptions } from './screenOptions';

// The library types each screen by its navigator's own list of routes; ours come from one table.
const LibraryScreen = createNavigatorFactory(BaseStackNavigator)().Screen as ComponentType<object>;

export interface StackProps extends Omit<StackNavigatorProps, 'children' | 'screenOptions'> {
  children: ReactNode;
  screenOptions?: ScreenOptions;
}

/** Draws the declared screens, each in the look of its kind and a plain one in the look given. */
export function KindStackNavigator({
  children,
  screenOptions,
  plain,
  ...rest
}: StackProps & { plain: ScreenOptions }) {
  const theme = useTheme();
  const isLarge = useIsLargeScreen();
  const level = screenOptions?.headerLevel;
  return (
    <BaseStackNavigator {...rest}>
      {Children.toArray(children).map(child => {
        if (!isValidElement<StackScreenProps>(child)) return null;
        const { key, type, props } = child;
        const preset = getKindPreset(type, { level, isLarge, theme, props }) ?? plain;
        return <LibraryScreen key={key} {...getEvaluatedScreenProps(props, screenOptions, preset, theme)} />;
      })}
    </BaseStackNavigator>
  );
}

function StackNavigator(props: StackProps) {
  const theme = useTheme();
  const isLarge = useIsLargeScreen();
  return (
    <KindStackNavigator
      {...props}
      plain={getStackOptions(props.screenOptions?.headerLevel, isLarge, theme)}
    />
  );
}

/** A stack in which the kind that a screen is declared with chooses its look. */
export const createStackNavigator = () => ({ ...SCREEN_KINDS, Navigator: StackNavigator });
