import { Children, isValidElement, memo } from 'react';
import { type KitViewProps, View } from '../kit/View';

export interface RowProps extends KitViewProps {
  /** Between two columns. */
  spacing?: number;
}

/** Its children side by side in equal columns. */
export const Row = memo(function Row({ children, spacing = 10, ...rest }: RowProps) {
  const columns = Children.toArray(children).filter(child => isValidElement(child) || child !== '');
  return (
    <View row align="flex-start" {...rest}>
      {columns.map((child, i) => (
        // oxlint-disable-next-line react/no-array-index-key -- a column is its place
        <View key={i} flex style={i < columns.length - 1 && { marginRight: spacing }}>
          {child}
        </View>
      ))}
    </View>
  );
});
Row.displayName = 'Row';
