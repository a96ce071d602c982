/*
 * Draws a bar with a heading, a short text, a close button and two buttons that lead to other
 * screens. It keeps no state: whoever renders it decides how long it stands, and hears of the
 * close button through onClose. The other two buttons only navigate and do not call it.
 */
import { StyleSheet } from 'react-native';
import { CHAT_WIDTH } from '../../core/layout';
import { useNavigation } from '../../core/navigation';
import { useTranslation } from '../../i18n';
import { Button, Icon, Text, TouchableOpacity, View } from '../../ui/kit';

/** Where to go from here, for who has just finished the tutorial. */
export function TutorialFinished({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  return (
    <View level="1" style={layout.bar}>
      <View role="alert" style={layout.column}>
        <View row align="center">
          <Text category="s1" accessibilityRole="header" style={layout.title}>
            {t('client:chat.tutorialFinished.title')}
          </Text>
          <TouchableOpacity
            accessibilityLabel={t('client:template.header.close')}
            onPress={onClose}
            style={layout.close}
          >
            <Icon name="close-outline" size={22} />
          </TouchableOpacity>
        </View>
        <Text category="p2" appearance="hint">
          {t('client:chat.tutorialFinished.text')}
        </Text>
        <View row style={layout.ways}>
          <Button size="tiny" onPress={() => navigation.navigate('LOOKING_FOR_PLAYERS_STACK')}>
            {t('client:welcome.discoverCampaigns')}
          </Button>
          <Button
            size="tiny"
            appearance="outline"
            onPress={() => navigation.navigate('CAMPAIGN_CREATE_STACK', { screen: 'CAMPAIGN_EDIT_INFO' })}
          >
            {t('client:welcome.startCampaignButton')}
          </Button>
        </View>
      </View>
    </View>
  );
}

/**
 * The shadow is shifted by -2px, so it falls upwards, over what stands above the bar. The right
 * padding is smaller because the close button brings its own room: a 22 icon centred in 44 leaves
 * 11 on each side, and 11 + 5 = 16 nearly matches the 15 on the left.
 */
const layout = StyleSheet.create({
  bar: { zIndex: 1, boxShadow: '0 -2px 8px rgba(0, 0, 0, 0.18)' },
  column: {
    width: '100%',
    maxWidth: CHAT_WIDTH,
    alignSelf: 'center',
    paddingLeft: 15,
    paddingRight: 5,
    paddingTop: 4,
    paddingBottom: 12,
  },
  title: { flex: 1 },
  close: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  ways: { flexWrap: 'wrap', gap: 8, marginTop: 12 },
});
