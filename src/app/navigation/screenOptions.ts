import type { ParamListBase, RouteProp } from '@react-navigation/native';
import type { StackNavigationOptions, StackNavigationProp } from '@react-navigation/stack';
import merge from 'lodash/merge';
import type { ComponentType, ReactNode } from 'react';
import { HEADER_DEFAULT_STYLE, HEADER_LEVEL } from '../../core/layout';
import type { Theme } from '../../ui/theme/processTheme';
import { getTheme, useTheme } from '../../ui/theme/ThemeProvider';

/** The background level of a header, 1 to 4. */
export type HeaderLevel = number | string;

export type Navigation = StackNavigationProp<ParamListBase>;

export interface ScreenArgs {
  navigation: Navigation;
  route: RouteProp<ParamListBase>;
}

export type ScreenOptions = StackNavigationOptions & { headerLevel?: HeaderLevel };

/** Options as they stand, or made for one screen each time the navigator asks. */
export type OptionsSource<Options = ScreenOptions> = Options | ((args: ScreenArgs) => Options);

/** What every navigator's screens are declared with. */
export interface ScreenProps<Options = ScreenOptions> {
  name: string;
  component?: ComponentType<never>;
  getComponent?: () => ComponentType<never>;
  /** In place of a component, for what the declaring component holds itself. */
  children?: () => ReactNode;
  initialParams?: object;
  options?: OptionsSource<Options>;
}

// Header styles

export const getHeaderStyle = (level: HeaderLevel = HEADER_LEVEL, theme?: Theme) => ({
  ...HEADER_DEFAULT_STYLE,
  backgroundColor: theme?.[`backgroundBasicColor${level || 1}`],
});

const getHeaderStyleOptions = (level: HeaderLevel | undefined, theme: Theme): ScreenOptions =>
  level === undefined ? {} : { headerStyle: getHeaderStyle(level, theme) };

/** @public */
export const useHeaderLevelStyle = (level?: HeaderLevel) => getHeaderStyle(level, useTheme());

/** For code that is no component; in the theme that was drawn last. */
export const getHeaderLevelStyle = (level?: HeaderLevel) => getHeaderStyle(level, getTheme());

// The one order in which options combine

const evaluate = <Options>(source: OptionsSource<Options> | undefined, args: ScreenArgs) =>
  typeof source === 'function' ? (source as (args: ScreenArgs) => Options)(args) : source;

/** The kind's preset, then the header of the screen's own level, the navigator's options and the screen's own. */
export const getEvaluatedScreenProps = <Options extends { headerLevel?: HeaderLevel }>(
  { options, ...rest }: ScreenProps<Options>,
  navigatorOptions: OptionsSource<Options> | undefined,
  preset: OptionsSource<Options> | undefined,
  theme: Theme,
) => ({
  ...rest,
  options: (args: ScreenArgs) => {
    const own = evaluate(options, args);
    return merge(
      { headerMode: 'screen' },
      evaluate(preset, args),
      getHeaderStyleOptions(own?.headerLevel, theme),
      evaluate(navigatorOptions, args),
      own,
    );
  },
});
