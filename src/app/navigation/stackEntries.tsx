import { type ComponentType, memo } from 'react';
import { type Translate, useTranslation } from '../../i18n';
import { createStackModalNavigator } from './createStackModalNavigator';
import type { RouteName } from './routes';
import { SCREEN_KINDS, type StackScreenProps } from './screenKinds';
import type { OptionsSource, ScreenOptions } from './screenOptions';
import { SCREENS } from './screens';
import type { ScreenEntry } from './screens/defineScreens';

type ScreenName = keyof typeof SCREENS;

interface Details extends Pick<StackScreenProps, 'popupOptions' | 'initialParams'> {
  kind?: keyof typeof SCREEN_KINDS;
  /** In place of the screen's own. */
  title?: string;
  options?: ScreenOptions;
}

/** A route of a stack: a screen of the table, or a navigator. */
export type StackEntry =
  | ScreenName
  | (Details & { name: ScreenName; component?: undefined })
  | (Details & { name: RouteName; component: ComponentType<never> });

const draw = (entry: StackEntry, t: Translate) => {
  const details: Details & { name: RouteName; component?: ComponentType<never> } =
    typeof entry === 'string' ? { name: entry } : entry;
  const { name, kind = 'Screen', title, options, component, ...rest } = details;
  const screen: ScreenEntry = component ? { component } : SCREENS[name as ScreenName];
  const Kind = SCREEN_KINDS[kind];
  const key = title ?? screen.title;
  const all: OptionsSource = { title: key ? t(key) : '', ...options };
  return <Kind key={name} name={name} component={screen.component} options={all} {...rest} />;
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
