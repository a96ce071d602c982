/*
 * Stacks the parts of the start page in one scrolling screen: a hint at the menu on small screens,
 * the greeting, the requests to join, and then the campaigns, guides and listings. The last three
 * fetch and draw for themselves; the page only decides when they may be seen. It also holds the
 * ref of the scroll view, through which it can return to the top.
 */
import { useRef } from 'react';
import { type ScrollView, StyleSheet } from 'react-native';
import logo from '../../../common/assets/images/compact-white-logo.png';
import arrow from '../../../common/assets/images/lfp/arrow.png';
import buildConfig from '../../core/env';
import { usePendingAskingToJoin } from '../../data/app';
import { useTranslation } from '../../i18n';
import { Image, Screen, Text, useIsLargeScreen, useTheme, View } from '../../ui/kit';
import { isMotionReduced } from '../../ui/theme/motion';
import { usePressedHere } from '../navigation/pressedHere';
import { AskingToJoin } from './AskingToJoin';
import { CampaignsGrid } from './CampaignsGrid';
import { StarterCampaigns } from './StarterCampaigns';
import { Tutorials } from './Tutorials';

/** The first screen after the sign-in, from which every road starts. */
export function Home() {
  const isLarge = useIsLargeScreen();
  // Handed to the scroll view through `scrollProps`; null until that is mounted, which the
  // optional call below allows for.
  const page = useRef<ScrollView>(null);
  // While this loads, the sections below are transparent but mounted, so their searches already
  // run and their layout is ready when they appear.
  const [, { loading }] = usePendingAskingToJoin();
  // The ref and the motion setting are read when the callback runs, not at render, so both are up
  // to date. With reduced motion the page jumps instead of gliding.
  usePressedHere('WELCOME_STACK', () => page.current?.scrollTo({ y: 0, animated: !isMotionReduced() }));
  return (
    <Screen scroll scrollProps={{ ref: page, contentContainerStyle: layout.page }}>
      {!isLarge && <StartHere />}
      <Greeting />
      <AskingToJoin />
      <View overflowVisible style={loading && layout.waiting}>
        <StarterCampaigns />
        <Tutorials />
        <CampaignsGrid />
      </View>
    </Screen>
  );
}

/** Points at the button of the main menu. */
function StartHere() {
  // `Home` draws this on small screens only.
  const { t } = useTranslation();
  const { textHintColor } = useTheme();
  return (
    <View row style={layout.start}>
      <Image source={arrow} size={25} tintColor={textHintColor} alt="" />
      <Text category="c1" appearance="hint" mt={8} style={layout.hint}>
        {t('client:welcome.startHere')}
      </Text>
    </View>
  );
}

/** It names the page, though it is no single text. */
const TITLE: object = { 'aria-level': 1 };

/**
 * Made of a text, a logo, a name and a coloured line, which a screen reader would meet as loose
 * pieces. The outer view is therefore one heading, and its label joins the welcome and the display
 * name.
 */
function Greeting() {
  const { t } = useTranslation();
  const theme = useTheme();
  return (
    <View
      row
      center
      m={15}
      role="heading"
      aria-label={`${t('client:welcome.welcomeToZund')} ${buildConfig.DISPLAY_NAME}`}
      {...TITLE}
    >
      <Text category="h3" appearance="hint" style={layout.welcome}>
        {t('client:welcome.welcomeToZund')}{' '}
      </Text>
      <View align="center">
        <Image
          source={logo}
          tintColor={theme.textBasicColor}
          resizeMode="contain"
          alt=""
          style={layout.logo}
        />
        <Text category="h3">{buildConfig.DISPLAY_NAME}</Text>
        <View style={[layout.line, { backgroundColor: theme.textPrimaryColor }]} />
      </View>
    </View>
  );
}

/**
 * `welcome.marginTop` equals `logo.height`: the words start as far down as the name does under its
 * logo. Whoever changes one of them has to change the other.
 */
const layout = StyleSheet.create({
  page: { width: '100%', maxWidth: 1040, alignSelf: 'center', paddingBottom: 15 },
  // What has been asked for stands above, and would push it down a moment later.
  waiting: { opacity: 0 },
  start: { marginLeft: 20, maxWidth: '70%', gap: 6 },
  hint: { flexShrink: 1 },
  // Beside the name below the logo.
  welcome: { marginTop: 58 },
  logo: { width: 50, height: 58 },
  line: { alignSelf: 'stretch', height: 10, borderTopLeftRadius: 5, borderBottomRightRadius: 5 },
});
