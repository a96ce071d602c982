/*
 * Draws placeholder rows, each a round shape with two bars beside it, for lists that are still
 * loading. One private component does the drawing, and the two exported ones fix its measures for
 * chats and for people.
 */
import { StyleSheet } from 'react-native';
import { useTheme, View } from '../ui/kit';

/**
 * Sets both the number of rows and the length of the upper bar in each. The widths also serve as
 * React keys, so no two may be equal.
 */
const WIDTHS = ['52%', '38%', '60%', '44%', '56%', '40%'] as const;

interface Props {
  /** The side of what stands at a row's left. */
  picture: number;
  /**
   * Of the whole row. Six chat rows of 81 come to 486; what doesn't fit is cut off by `overflow`.
   */
  height: number;
}

/** The outlines of a list's first rows while they load. */
function RowShapes({ picture, height }: Props) {
  const theme = useTheme();
  // Shared by the circle and both bars. Half of `picture` as radius makes the square round: 56
  // gives 28.
  const ground = { backgroundColor: theme.colorBasicTransparent200 };
  return (
    <View flex aria-hidden style={layout.rows}>
      {WIDTHS.map(width => (
        <View key={width} row align="center" style={[layout.row, { height }]}>
          <View style={[ground, { width: picture, height: picture, borderRadius: picture / 2 }]} />
          <View flex style={layout.lines}>
            <View style={[ground, layout.line, { width }]} />
            <View style={[ground, layout.line, layout.second]} />
          </View>
        </View>
      ))}
    </View>
  );
}

export const ChatShapes = () => <RowShapes picture={56} height={81} />;
export const PeopleShapes = () => <RowShapes picture={40} height={60} />;

const layout = StyleSheet.create({
  rows: { alignSelf: 'stretch', overflow: 'hidden', paddingHorizontal: 15 },
  row: { gap: 12 },
  lines: { gap: 8 },
  line: { height: 11, borderRadius: 6 },
  second: { width: '80%' },
});
