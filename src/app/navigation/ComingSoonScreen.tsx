import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n';
import { Icon } from '../../ui/kit/Icon';
import { Screen } from '../../ui/kit/Screen';
import { Text } from '../../ui/kit/Text';
import { View } from '../../ui/kit/View';

/** Stands in for a screen that is still to be built. It says what will be here when no header does. */
export const comingSoon = (iconName: string, title?: string) =>
  function ComingSoonScreen() {
    const { t } = useTranslation();
    return (
      <Screen>
        <View flex center p={24} style={layout.content}>
          <View center level="3" style={layout.ground}>
            <Icon name={iconName} size={32} />
          </View>
          {!!title && <Text category="h6">{t(title)}</Text>}
          <Text appearance="hint">{t('shared:common.comingSoon')}</Text>
        </View>
      </Screen>
    );
  };

const layout = StyleSheet.create({
  content: { gap: 12 },
  ground: { width: 72, height: 72, borderRadius: 36 },
});
