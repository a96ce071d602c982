import type { ReactNode } from 'react';
import { HtmlRender, Text } from '../kit';

// Pieces of running text in help pages and guides.

export const BR = () => <Text>{'\n'}</Text>;

/** One point of a list, on a line of its own. Its text may hold the tags of `HtmlRender`. */
export const Bullet = ({ children }: { children: ReactNode }) => (
  <Text>
    {' • '}
    <HtmlRender>{children}</HtmlRender>
    <BR />
  </Text>
);
