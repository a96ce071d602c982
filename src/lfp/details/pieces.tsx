import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { ListItem, Text, View } from '../../ui/kit';
import { IN_FRAME } from '../../ui/kit/Text';

const Capitals = ({ children }: { children: string }) => (
  <Text category="c2" appearance="hint" style={layout.capitals}>
    {children.toUpperCase()}
  </Text>
);

interface FactProps {
  title: string;
  value: string;
  Badge: ReactNode;
}

/** One of the few facts that decide whether to read on. */
export function HighlightBadge({ title, value, Badge }: FactProps) {
  return (
    <View flex level="2" align="center" style={layout.tile}>
      {Badge}
      <Text {...IN_FRAME} category="c2" appearance="hint" textAlign="center">
        {title.toUpperCase()}
      </Text>
      <Text category="c2" textAlign="center" style={layout.value}>
        {value}
      </Text>
    </View>
  );
}

export function FactRow({ title, value, Badge }: FactProps) {
  return (
    <ListItem
      left={<View mr={12}>{Badge}</View>}
      title={<Capitals>{title}</Capitals>}
      description={<Text category="c2">{value}</Text>}
      touchContainerStyle={layout.row}
    />
  );
}

const layout = StyleSheet.create({
  capitals: { letterSpacing: 0.3 },
  tile: { paddingVertical: 12, paddingHorizontal: 3, gap: 4, borderRadius: 12 },
  // Values stand in one line, also where a title takes two.
  value: { marginTop: 'auto', fontVariant: ['tabular-nums'] },
  row: { marginHorizontal: 0, paddingHorizontal: 0, paddingVertical: 6 },
});
