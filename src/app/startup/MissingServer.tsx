import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getSettingsAddress, startCloud } from '../../core/cloud';
import { splashScreen } from '../../platform/splashScreen';
import { Text } from '../../ui/kit/Text';

const PATIENCE = 5000;

/** Only developers see it: a build without a cloud project opens when the local server has answered. */
export function MissingServer() {
  const [isMissing, setMissing] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => {
      setMissing(true);
      splashScreen.hide();
    }, PATIENCE);
    const stop = () => clearTimeout(timer);
    startCloud().then(stop, stop);
    return stop;
  }, []);
  return isMissing ? (
    <View style={styles.text}>
      <Text>
        {`This build names no cloud project (EXPO_PUBLIC_FIREBASE_PROJECT_ID), and no local server answers at ${getSettingsAddress()}. Start one with "npm run dev".`}
      </Text>
    </View>
  ) : null;
}

const styles = StyleSheet.create({ text: { flex: 1, justifyContent: 'center', padding: 24 } });
