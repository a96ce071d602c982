import { StyleSheet } from 'react-native';
import { Text, View } from '../../ui/kit';

const LONG = 18;

/** What was pressed. A long one shrinks, and then loses its beginning: its end is what the next key changes. */
export const Expression = ({ text }: { text: string }) => (
  <View flex row aria-live="polite">
    <View row justify="flex-end" style={layout.window}>
      <Text category={text.length > LONG ? 'h6' : 'h4'} numberOfLines={1} style={layout.text}>
        {text}
      </Text>
    </View>
  </View>
);

const layout = StyleSheet.create({
  window: { flexShrink: 1, overflow: 'hidden' },
  text: { flexShrink: 0, fontVariant: ['tabular-nums'] },
});
