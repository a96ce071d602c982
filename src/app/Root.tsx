import { StyleSheet, Text, View } from 'react-native';
import buildConfig from '../core/env';

export const Root = () => (
  <View style={styles.page}>
    <Text accessibilityRole="header" style={styles.name}>
      {buildConfig.DISPLAY_NAME}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  name: { fontSize: 32 },
});
