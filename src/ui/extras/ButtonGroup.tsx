/*
 * Clones its child elements in a row, hands them the group's look and flattens the corners where
 * two meet.
 */
import { Children, cloneElement, isValidElement, memo, type ReactElement, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { ButtonProps } from '../kit/Button';

interface Props extends Pick<ButtonProps, 'appearance' | 'size' | 'status'> {
  /** `Button` elements. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/**
 * Lets through any element, whatever its type; text and numbers are dropped.
 */
const isButton = (child: ReactNode): child is ReactElement<ButtonProps> => isValidElement(child);

/** Buttons that belong together, joined to one. Its look is theirs. */
export const ButtonGroup = memo(function ButtonGroup({ children, style, ...look }: Props) {
  // Empty children are gone before places are counted, so a button left out by a condition leaves
  // no flat corner. `toArray` also supplies the keys.
  const buttons = Children.toArray(children).filter(isButton);
  // Of three buttons the first gets `beforeAnother`, the second both styles, the third
  // `afterAnother`; a lone one keeps all its corners.
  return (
    <View role="group" style={[layout.group, style]}>
      {buttons.map((button, place) =>
        cloneElement(button, {
          ...look,
          style: [
            button.props.style,
            place > 0 && layout.afterAnother,
            place < buttons.length - 1 && layout.beforeAnother,
          ],
        }),
      )}
    </View>
  );
});
ButtonGroup.displayName = 'ButtonGroup';

const layout = StyleSheet.create({
  group: { flexDirection: 'row', alignSelf: 'flex-start' },
  // One edge between two, and not both of theirs.
  afterAnother: { borderTopLeftRadius: 0, borderBottomLeftRadius: 0, marginLeft: -1 },
  beforeAnother: { borderTopRightRadius: 0, borderBottomRightRadius: 0 },
});
