import { StatusBar as SystemStatusBar } from 'expo-status-bar';
import { useContext } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { type KitViewProps, View } from '../../ui/kit/View';
import { useTheme } from '../../ui/theme/ThemeProvider';

/** A line across the top of the whole app. */
export function StatusBarContainer({ row, style, children, ...rest }: KitViewProps) {
  const theme = useTheme();
  const insets = useContext(SafeAreaInsetsContext);
  return (
    <View
      role="status"
      {...rest}
      style={[{ paddingTop: insets?.top, backgroundColor: theme.colorPrimary500 }, style]}
    >
      <SystemStatusBar style="light" />
      <View center row={row} style={layout.line}>
        {children}
      </View>
    </View>
  );
}

const layout = StyleSheet.create({ line: { paddingVertical: 5 } });
