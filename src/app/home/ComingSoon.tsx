/*
 * Fills a screen with a tinted logo and a line of capitals, above a rounded shape that rises from
 * the lower edge. Nothing here can be pressed or loaded; only the shape depends on the size of the
 * window.
 */
import { StyleSheet, useWindowDimensions } from 'react-native';
import logo from '../../../common/assets/images/zund-2ed-logo.png';
import { useTranslation } from '../../i18n';
import { Image, Screen, Text, useTheme, View } from '../../ui/kit';

/** Holds the place of a part of the app that is announced. */
export function ComingSoon() {
  const { t } = useTranslation();
  const { textHintColor } = useTheme();
  // The shape is half as tall as the window and sunk by a quarter: at 800 it is 400 tall with 200
  // below the edge, which `overflow: 'hidden'` cuts off.
  const { height } = useWindowDimensions();
  return (
    <Screen>
      <View flex center style={layout.content}>
        <View
          level="3"
          style={[layout.hill, { height: height / 2, bottom: -height / 4, borderRadius: height / 2 }]}
        />
        <Image source={logo} tintColor={textHintColor} resizeMode="contain" alt="" style={layout.logo} />
        <Text category="h4" appearance="hint" textAlign="center">
          {t('shared:common.comingSoon').toUpperCase()}
        </Text>
      </View>
    </Screen>
  );
}

const layout = StyleSheet.create({
  content: { paddingHorizontal: '10%', overflow: 'hidden' },
  hill: { position: 'absolute', left: 0, right: 0 },
  logo: { width: 200, height: 100, marginVertical: 20 },
});
