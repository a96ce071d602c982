import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { Icon, Spinner, View } from '../../../ui/kit';

/** Over a picture that is not there yet, or can't be had. */
export const StatusView = memo(function StatusView({ error, loading }: { error: boolean; loading: boolean }) {
  if (!error && !loading) return null;
  return (
    <View center style={layout.over}>
      {loading ? <Spinner /> : <Icon name="alert-triangle-outline" />}
    </View>
  );
});
StatusView.displayName = 'StatusView';

const layout = StyleSheet.create({ over: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
