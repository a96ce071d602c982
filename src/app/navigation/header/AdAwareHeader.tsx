import type { ReactNode } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { type Level, View } from '../../../ui/kit/View';

interface Props {
  headerLeft?: ReactNode;
  headerTitle?: ReactNode;
  headerRight?: ReactNode;
  headerTitleAlign?: 'flex-start' | 'center' | 'flex-end';
  level?: Level;
  ignorePadding?: boolean;
}

/**
 * A screen's whole header. An advertisement or the offline bar above the app takes the top inset for itself, so there is
 * none left here while one of them shows.
 */
export function AdAwareHeader({
  headerLeft,
  headerTitle,
  headerRight,
  headerTitleAlign = 'center',
  level = '1',
  ignorePadding,
}: Props) {
  const { top, left, right } = useSafeAreaInsets();
  const sideWeight = headerTitleAlign === 'flex-start' ? 0 : 1;
  return (
    <View
      row
      align="center"
      justify="space-between"
      level={level}
      pt={ignorePadding ? 5 : top + 10}
      pb={15}
      pl={left}
      pr={right}
    >
      <View flex={sideWeight} align="flex-start">
        {headerLeft}
      </View>
      <View flex={4} mh={15} align={headerTitleAlign}>
        {headerTitle}
      </View>
      <View flex={sideWeight} align="flex-end">
        {headerRight}
      </View>
    </View>
  );
}
