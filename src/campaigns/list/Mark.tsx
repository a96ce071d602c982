import type { ReactNode } from 'react';
import { View } from '../../ui/kit';

/** A sign in a row, heard by its name. */
export const Mark = ({ name, children }: { name: string; children: ReactNode }) => (
  <View role="img" aria-label={name}>
    {children}
  </View>
);
