import { StyleSheet } from 'react-native';
import type { KitViewProps } from '../../ui/kit/View';
import { View } from '../../ui/kit/View';

/** The raised panel that a form of the sign-in lies on. */
export const AuthFormContainer = ({ style, ...rest }: KitViewProps) => (
  <View level="1" {...rest} style={[layout.panel, style]} />
);

const layout = StyleSheet.create({
  panel: { padding: 20, borderRadius: 16, boxShadow: '0px 8px 32px #0000004d' },
});
