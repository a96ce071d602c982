import { StyleSheet, View } from 'react-native';
import { RollParsed } from './RollParsed';

/** What the popover over a message holds; the popover itself is the card. */
export const RollPopover = ({ rollText }: { rollText: string }) => (
  <View style={layout.content}>
    <RollParsed rollText={rollText} category="p1" resultSize={24} />
  </View>
);

const layout = StyleSheet.create({ content: { paddingHorizontal: 16, paddingVertical: 12 } });
