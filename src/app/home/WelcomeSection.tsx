/*
 * Puts a title and a description above whatever it is given. Further view props are spread last,
 * so a caller can override the margin or the alignment set here.
 */
import type { ReactNode } from 'react';
import { Text, View } from '../../ui/kit';
import type { KitViewProps } from '../../ui/kit/View';

interface Props extends KitViewProps {
  title: string;
  description: string;
  /**
   * Without it `align` is left unset, not set to a start value.
   */
  center?: boolean;
  children?: ReactNode;
}

/** The frame of every part of the home screen. */
export const WelcomeSection = ({ title, description, center, children, ...rest }: Props) => (
  <View mv={20} align={center ? 'center' : undefined} {...rest}>
    <Text category="h4" mh={15} accessibilityRole="header">
      {title}
    </Text>
    <Text category="c1" appearance="hint" mh={15} mb={6}>
      {description}
    </Text>
    {children}
  </View>
);
