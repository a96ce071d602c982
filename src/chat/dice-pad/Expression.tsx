import { StyleSheet } from 'react-native';
import { Text, useTheme, View } from '../../ui/kit';

const LONG = 18;

/** What was pressed. A long one shrinks, and then loses its beginning: its end is what the next key changes. */
export const Expression = ({ text, takesKeys }: { text: string; takesKeys: boolean }) => {
  const theme = useTheme();
  const frame = { borderColor: takesKeys ? theme.textPrimaryColor : 'transparent' };
  return (
    <View flex row align="center" aria-live="polite" style={[layout.field, frame]}>
      <View row justify="flex-end" style={layout.window}>
        <Text category={text.length > LONG ? 'h6' : 'h4'} numberOfLines={1} style={layout.text}>
          {text}
        </Text>
      </View>
    </View>
  );
};

const layout = StyleSheet.create({
  field: { height: 40, paddingHorizontal: 6, borderWidth: 2, borderRadius: 8 },
  window: { flexShrink: 1, overflow: 'hidden' },
  text: { flexShrink: 0, fontVariant: ['tabular-nums'] },
});
