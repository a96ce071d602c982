import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import background from '../../../common/assets/welcome/background.jpg';
import logo from '../../../common/assets/welcome/logo.png';
import buildConfig from '../../core/env';
import { useNavigation } from '../../core/navigation';
import { useTranslation } from '../../i18n';
import { Icon } from '../../ui/kit/Icon';
import { Image } from '../../ui/kit/Image';
import { useIsLargeScreen } from '../../ui/kit/largeScreen';
import { Screen } from '../../ui/kit/Screen';
import { ScrollView } from '../../ui/kit/ScrollView';
import { TouchableOpacity } from '../../ui/kit/Touchable';
import { View } from '../../ui/kit/View';
import { useTheme } from '../../ui/theme/ThemeProvider';
import { AppVersion } from './AppVersion';
import { GiveUpButton } from './GiveUpButton';
import { HelpButton } from './HelpButton';

/** The sign-in stands whole in a window of this height, in one column and with its picture. */
export const ROOMY_HEIGHT = 770;

interface Props {
  children: ReactNode;
  /** Has two columns. */
  isWide?: boolean;
  displayVersion?: boolean;
  canGoBack?: boolean;
  /** For who is signed in already. */
  canLogout?: boolean;
  loading?: boolean;
}

function BackArrow() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const theme = useTheme();
  return (
    <TouchableOpacity
      accessibilityLabel={t('client:template.header.back')}
      hitSlop={20}
      onPress={() => navigation.goBack()}
      style={layout.back}
    >
      <Icon name="chevron-left" size={32} fill={theme.colorBasic100} />
    </TouchableOpacity>
  );
}

/** What everybody meets first: the frame of signing in, signing up and what follows. */
export function AuthScreen({ children, isWide, displayVersion, canGoBack, canLogout, loading }: Props) {
  const theme = useTheme();
  const side = useIsLargeScreen() && !isWide && layout.middleHalf;
  // The same for all steps, so that the logo stays where it is from one to the next.
  const { height } = useWindowDimensions();
  const paddingTop = Math.max(0, Math.min(height / 12, height - ROOMY_HEIGHT));
  return (
    <View style={layout.ground}>
      <Image source={background} resizeMode="cover" alt="" style={layout.picture} />
      <Screen level={undefined} style={layout.page}>
        <ScrollView
          keyboardAware
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[layout.whole, { paddingTop }]}
        >
          <View style={[layout.content, side]}>
            <View style={[layout.column, isWide && layout.wide]}>
              <Image
                source={logo}
                resizeMode="contain"
                accessibilityLabel={buildConfig.DISPLAY_NAME}
                style={[layout.logo, height < ROOMY_HEIGHT && layout.smallLogo]}
              />
              {children}
            </View>
          </View>
          <View
            row
            justify="space-between"
            align="center"
            style={[layout.footer, isWide && layout.wideFooter]}
          >
            <HelpButton />
            {displayVersion && (
              <AppVersion
                versionProps={{ color: theme.colorBasic100 }}
                buildProps={{ color: theme.colorBasic100 }}
              />
            )}
            {canLogout && <GiveUpButton disabled={loading} />}
          </View>
        </ScrollView>
        {canGoBack && <BackArrow />}
      </Screen>
    </View>
  );
}

const layout = StyleSheet.create({
  // The light texts need it until the picture has come.
  ground: { flex: 1, backgroundColor: '#2d2473' },
  page: { flex: 1, backgroundColor: 'transparent' },
  // Else it keeps the size of its file.
  picture: { position: 'absolute', width: '100%', height: '100%' },
  back: { position: 'absolute', top: 12, left: 12, padding: 6 },
  // Nothing lies over the form, however low the window: its foot scrolls with it.
  whole: { flexGrow: 1, justifyContent: 'space-between' },
  content: { padding: 16 },
  middleHalf: { marginHorizontal: '25%' },
  column: { width: '100%', maxWidth: 440, alignSelf: 'center', gap: 16 },
  wide: { maxWidth: 2 * 440 },
  logo: { width: 250, height: 100, alignSelf: 'center' },
  smallLogo: { height: 64 },
  // Its ends stand below those of the column.
  footer: {
    width: '100%',
    maxWidth: 440 + 2 * 16,
    alignSelf: 'center',
    minHeight: 44,
    paddingHorizontal: 16,
    paddingBottom: 4,
  },
  wideFooter: { maxWidth: 2 * 440 + 2 * 16 },
});
