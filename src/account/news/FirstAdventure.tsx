/*
 * Greets a new player with a picture, a few words about the game and a button that leads into the
 * tutorial. The tutorial is a campaign chat whose id is derived from the user's id.
 */
import { StyleSheet } from 'react-native';
import friends from '../../../common/assets/images/news/welcome.png';
import { navigateToChat } from '../../app/navigation';
import { CHAT_TYPES } from '../../core/chatEnums';
import { useNavigation } from '../../core/navigation';
import { useUserId } from '../../core/store';
import { useTranslation } from '../../i18n';
import { getTutorialId } from '../../messaging/tutorial/tutorialId';
import { Button, Image, Text, View } from '../../ui/kit';

/** For a new player: what this is, and the way into it. */
export function FirstAdventure() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const userId = useUserId();
  // Goes back first, so that the chat opens from the screen before this one and not on top of the
  // welcome. Without a user id there is no tutorial to address, and the press only goes back.
  const play = () => {
    navigation.goBack();
    if (userId) navigateToChat(CHAT_TYPES.CAMPAIGN, getTutorialId(userId));
  };
  return (
    <View level="2" style={layout.card}>
      <Image source={friends} resizeMode="cover" alt="" style={layout.picture} />
      <View style={layout.words}>
        <Text category="h4" accessibilityRole="header">
          {t('client:auth.login.welcomeToZund')}
        </Text>
        <Text category="s1">{t('client:auth.login.aboutZund')}</Text>
        <Text category="p2">{t('client:welcome.tutorialDesc')}</Text>
        <Button icon="play-circle-outline" onPress={play} style={layout.play}>
          {t('client:welcome.playTutorial')}
        </Button>
      </View>
    </View>
  );
}

/**
 * The card clips its content so that the picture follows the rounded corners. The ratio sets the
 * picture's height: at a width of 300 it is 150.
 */
const layout = StyleSheet.create({
  card: { borderRadius: 12, overflow: 'hidden', marginBottom: 24 },
  // The whole of it: who plays, and where it begins.
  picture: { width: '100%', height: 'auto', aspectRatio: 2 },
  words: { padding: 15, gap: 6 },
  play: { alignSelf: 'flex-start', marginTop: 8 },
});
