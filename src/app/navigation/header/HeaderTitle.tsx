import type { ReactNode } from 'react';
import {
  HEADER_SUBTITLE_APPEARANCE,
  HEADER_SUBTITLE_CATEGORY,
  HEADER_SUBTITLE_STATUS,
  HEADER_TITLE_APPEARANCE,
  HEADER_TITLE_CATEGORY,
  HEADER_TITLE_STATUS,
} from '../../../core/layout';
import { IN_FRAME, type KitTextProps, Text } from '../../../ui/kit/Text';
import { type KitViewProps, View } from '../../../ui/kit/View';

export interface HeaderTitleProps extends Omit<KitViewProps, 'children'> {
  title?: ReactNode;
  subtitle?: ReactNode;
  /** The title when there is no other. */
  children?: ReactNode;
  titleProps?: KitTextProps;
  subtitleProps?: KitTextProps;
}

const TITLE = {
  ...IN_FRAME,
  appearance: HEADER_TITLE_APPEARANCE,
  category: HEADER_TITLE_CATEGORY,
  status: HEADER_TITLE_STATUS,
  accessibilityRole: 'header',
  isTitle: true,
  numberOfLines: 1,
} as const;
const SUBTITLE = {
  ...IN_FRAME,
  appearance: HEADER_SUBTITLE_APPEARANCE,
  category: HEADER_SUBTITLE_CATEGORY,
  status: HEADER_SUBTITLE_STATUS,
  numberOfLines: 1,
} as const;

export function HeaderTitle({
  title,
  subtitle,
  children,
  titleProps,
  subtitleProps,
  ...rest
}: HeaderTitleProps) {
  const first = title ?? children;
  if (!first) return null;
  return (
    <View align="center" {...rest}>
      <Text {...TITLE} {...titleProps}>
        {first}
      </Text>
      {!!subtitle && (
        <Text {...SUBTITLE} {...subtitleProps}>
          {subtitle}
        </Text>
      )}
    </View>
  );
}
