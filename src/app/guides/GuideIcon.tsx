import { type ImageSourcePropType, StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n';
import { Icon, Image, useTheme, View } from '../../ui/kit';

/**
 * Lies over the corner of the icon of a guide that the user has finished. Drawn without a picture or font of its own, which
 * would be missing where a guide is finished without a connection.
 */
export function GuideCompletedBadge() {
  const { t } = useTranslation();
  const { colorSuccess500, colorBasic100 } = useTheme();
  return (
    <View center role="img" accessibilityLabel={t('client:welcome.guideCompleted')} style={layout.badge}>
      {['0deg', '30deg', '60deg'].map(rotate => (
        <View
          key={rotate}
          style={[layout.points, { backgroundColor: colorSuccess500, transform: [{ rotate }] }]}
        />
      ))}
      <Icon name="checkmark" size={16} fill={colorBasic100} />
    </View>
  );
}

export function GuideIcon({ icon, complete }: { icon: ImageSourcePropType; complete: boolean }) {
  return (
    <View level="3" style={layout.holder}>
      <Image source={icon} size={24} alt="" />
      {complete && <GuideCompletedBadge />}
    </View>
  );
}

const layout = StyleSheet.create({
  holder: { alignSelf: 'flex-start', padding: 10, borderRadius: 22 },
  badge: { position: 'absolute', right: -5, bottom: 0, width: 22, height: 22 },
  points: { position: 'absolute', width: 17, height: 17, borderRadius: 3 },
});
