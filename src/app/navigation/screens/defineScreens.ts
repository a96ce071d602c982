import type { ComponentType } from 'react';
import type { RouteName } from '../routes';

export interface ScreenEntry {
  /** A text's key; a screen without one has no title, or sets its own. */
  title?: string;
  component: ComponentType<never>;
}

/**
 * What a route shows, in whichever stacks it stands. A screen that is built takes the place of its `comingSoon` as
 * `lazyScreen(() => import('../../../chat/Chat').then(code => code.Chat))`.
 */
export const defineScreens = <Name extends RouteName>(screens: Record<Name, ScreenEntry>) => screens;
