import { memo } from 'react';
import { type KitScrollViewProps, ScrollView } from './ScrollView';
import { type KitViewProps, View } from './View';

type ScrollableViewProps = Omit<KitViewProps, 'ref'> &
  Omit<KitScrollViewProps, 'ref'> & { scrollable?: boolean };

/** A plain container that scrolls on request. */
export const ScrollableView = memo(function ScrollableView({
  scrollable,
  horizontal,
  ...rest
}: ScrollableViewProps) {
  return (
    <View>
      {scrollable || horizontal ? <ScrollView {...rest} horizontal={horizontal} /> : <View {...rest} />}
    </View>
  );
});
ScrollableView.displayName = 'ScrollableView';

interface HorizontalViewProps extends KitViewProps {
  scroll?: boolean;
}

export const HorizontalView = memo(function HorizontalView({
  scroll,
  row = true,
  justify = 'space-around',
  align = 'center',
  ref,
  ...rest
}: HorizontalViewProps) {
  return (
    <View>
      {scroll ? (
        <ScrollView horizontal {...rest} />
      ) : (
        <View {...rest} ref={ref} {...{ row, justify, align }} />
      )}
    </View>
  );
});
HorizontalView.displayName = 'HorizontalView';
