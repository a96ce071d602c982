import { type ComponentType, useEffect, useState } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { useIsConnected } from '../../core/connectivity';
import { isMobile } from '../../core/env';
import { useTranslation } from '../../i18n';
import { Spinner } from '../kit/Spinner';
import { Text } from '../kit/Text';
import { keepOfflineDrawing } from './offlineDrawing';
import { OfflinePage } from './pages';

interface Props {
  text?: string | null;
  view?: ComponentType;
}

/** Most data is there at once: a spinner that flashes up would only disturb. */
const PATIENCE_MS = 300;
/** By then all that lies on the device has been read. */
const LONG_MS = 2000;

const useIsStuck = () => {
  const isOffline = useIsConnected() === false;
  const [isLong, setLong] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLong(true), LONG_MS);
    return () => clearTimeout(timer);
  }, []);
  return isLong && isOffline;
};

export function LoadingPanel({ text, view: LoadingView }: Props) {
  const { t } = useTranslation();
  const [opacity] = useState(() => new Animated.Value(0));
  useEffect(keepOfflineDrawing, []);
  useEffect(() => {
    const run = Animated.timing(opacity, {
      toValue: 1,
      delay: PATIENCE_MS,
      duration: 150,
      useNativeDriver: isMobile,
    });
    run.start();
    return () => run.stop();
  }, [opacity]);
  if (useIsStuck() && !LoadingView) return <OfflinePage texts={{}} isLoading={false} />;
  return (
    <Animated.View aria-busy style={[layout.panel, { opacity }]}>
      {LoadingView ? (
        <LoadingView />
      ) : (
        <>
          <Spinner />
          <Text category="c2" mt={10}>
            {text || t('shared:common.loading')}
          </Text>
        </>
      )}
    </Animated.View>
  );
}

const layout = StyleSheet.create({
  panel: { flexGrow: 1, minHeight: 100, alignItems: 'center', justifyContent: 'center' },
});
