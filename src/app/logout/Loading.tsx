/*
 * Draws a spinner above a translated heading in the middle of a screen filled with the theme's
 * primary colour.
 */
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n';
import { Screen } from '../../ui/kit/Screen';
import { Spinner } from '../../ui/kit/Spinner';
import { Text } from '../../ui/kit/Text';
import { View } from '../../ui/kit/View';
import { useTheme } from '../../ui/theme/ThemeProvider';

/** Stands in the app's place while a user's data is removed. */
export function Loading() {
  const theme = useTheme();
  const { t } = useTranslation();
  // The background is set here, so the spinner and the text get their colour by hand too: whoever
  // changes one must look at the others.
  return (
    <Screen style={{ backgroundColor: theme.colorPrimary500 }}>
      <View flex center style={layout.middle}>
        <Spinner color={theme.colorBasic100} />
        <Text category="s1" color={theme.colorBasic100} accessibilityRole="header" isTitle>
          {t('client:settings.logout.leaving')}
        </Text>
      </View>
    </Screen>
  );
}

const layout = StyleSheet.create({ middle: { gap: 16 } });
