import { StyleSheet } from 'react-native';
import { useTheme, View } from '../../ui/kit';

const LINES = [
  ['38%', 11],
  ['72%', 18],
  ['100%', 11],
  ['94%', 11],
  ['60%', 11],
] as const;

/** A card's outline while the first listings load. */
export function ListingCardShape({ width }: { width?: number }) {
  const theme = useTheme();
  const ground = { backgroundColor: theme.colorBasicTransparent200 };
  return (
    <View level="1" aria-hidden style={[layout.card, !!width && { width }]}>
      <View style={[layout.picture, ground]} />
      <View style={layout.lines}>
        {LINES.map(([line, height]) => (
          <View key={line} style={[ground, layout.line, { width: line, height }]} />
        ))}
      </View>
    </View>
  );
}

const layout = StyleSheet.create({
  card: { margin: 10, borderRadius: 10, overflow: 'hidden' },
  picture: { height: 190 },
  lines: { padding: 14, paddingBottom: 18, gap: 10 },
  line: { borderRadius: 6 },
});
