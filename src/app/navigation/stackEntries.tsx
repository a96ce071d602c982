import { type ComponentType, memo } from 'react';
import { NAVIGATORS, type NavigatorName, type RouteName, type ScreenName } from '../../core/routes';
import { type TextKey, type Translate, useTranslation } from '../../i18n';
import { createStackModalNavigator } from './createStackModalNavigator';
import { SCREEN_KINDS, type StackScreenProps } from './screenKinds';
import type { OptionsSource, ScreenOptions } from './screenOptions';
import { SCREENS } from './screens';

type ShownName = keyof typeof SCREENS;

interface Details extends Pick<StackScreenProps, 'popupOptions' | 'initialParams'> {
  kind?: keyof typeof SCREEN_KINDS;
  /** In place of the screen's own. */
  title?: TextKey;
  options?: ScreenOptions;
}

/** A route of a stack: a screen of the table, or a navigator. */
export type StackEntry =
  | ShownName
  | (Details & { name: ShownName; component?: undefined })
  | (Details & { name: RouteName; component: ComponentType<never> });

type Held<Name extends NavigatorName> = (typeof NAVIGATORS)[Name][number];

/** What is special about a navigator's screens, and the navigators that it holds. */
type Specials<Name extends NavigatorName> = {
  readonly [Screen in Extract<Held<Name>, ScreenName>]?: Details;
} & {
  readonly [Inner in Extract<Held<Name>, NavigatorName>]: Details & { component: ComponentType<never> };
};

export const getStackEntries = <Name extends NavigatorName>(navigator: Name, specials: Specials<Name>) =>
  NAVIGATORS[navigator].map(name => ({
    name,
    ...(specials as Partial<Record<RouteName, Details>>)[name],
  })) as StackEntry[];

/** A stack may be opened without its screen's parameters, and screens read theirs without asking. */
const NO_PARAMS = {};

const draw = (entry: StackEntry, t: Translate) => {
  const details: Details & { name: RouteName; component?: ComponentType<never> } =
    typeof entry === 'string' ? { name: entry } : entry;
  const { name, kind = 'Screen', title, options, component, ...rest } = details;
  const screen: { title?: TextKey; component: ComponentType<never> } = component
    ? { component }
    : SCREENS[name as ShownName];
  const Kind = SCREEN_KINDS[kind];
  const key = title ?? screen.title;
  const all: OptionsSource = { title: key ? t(key) : '', ...options };
  return (
    <Kind
      key={name}
      name={name}
      component={screen.component}
      options={all}
      initialParams={NO_PARAMS}
      {...rest}
    />
  );
};

/** The declarations for a `Navigator`, with titles in the language of now. */
export const useStackEntries = (entries: readonly StackEntry[]) => {
  const { t } = useTranslation();
  return entries.map(entry => draw(entry, t));
};

const { Navigator } = createStackModalNavigator();

export const createModalStack = (entries: readonly StackEntry[], screenOptions?: ScreenOptions) =>
  memo(function ModalStack() {
    return <Navigator screenOptions={screenOptions}>{useStackEntries(entries)}</Navigator>;
  });
