import { StyleSheet } from 'react-native';
import { MACRO_CHAR } from '../../messaging/text/markers';
import { Text, useTheme, View } from '../../ui/kit';
import { getMacroCommand } from './macros';

/** The command of a name that is being typed. */
export function MacroCommand({ name }: { name: string }) {
  const theme = useTheme();
  return (
    <View center style={[layout.badge, { backgroundColor: theme.colorSecondary700 }]}>
      <Text category="c2" color={theme.colorBasic100}>
        {name ? getMacroCommand(name) : MACRO_CHAR}
      </Text>
    </View>
  );
}

const layout = StyleSheet.create({
  badge: { alignSelf: 'center', borderRadius: 6, paddingHorizontal: 8, paddingVertical: 4, marginRight: 8 },
});
