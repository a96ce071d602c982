import { StyleSheet } from 'react-native';
import { HR, useTheme } from '../ui/kit';

// Long lists draw a surface row by row: its first row has the upper corners, its last one the lower.

/** Between the rows of one surface. */
export function RowRule() {
  const theme = useTheme();
  return <HR marginVertical={0} color={theme.colorBasicTransparent200} />;
}

const RADIUS = 12;

export const surface = StyleSheet.create({
  whole: { borderRadius: RADIUS },
  top: { borderTopLeftRadius: RADIUS, borderTopRightRadius: RADIUS },
  bottom: { borderBottomLeftRadius: RADIUS, borderBottomRightRadius: RADIUS, paddingBottom: 6 },
});
