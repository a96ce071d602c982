import type { ReactNode } from 'react';
import type { ScreenName, ScreenProps } from '../../../core/routes';
import type { TextKey } from '../../../i18n';

interface ScreenEntry<Name extends ScreenName> {
  /** A screen without one has no title, or sets its own. */
  title?: TextKey;
  component: (props: ScreenProps<Name>) => ReactNode;
}

/**
 * What a route shows, in whichever stacks it stands:
 * `lazyScreen(() => import('../../../chat/Chat').then(code => code.Chat))`.
 */
export const defineScreens = <Name extends ScreenName>(screens: { [Key in Name]: ScreenEntry<Key> }) =>
  screens;
