import { Suspense, useState } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Button, ScrollView, Spinner, ThemeProvider, View } from '../ui/kit';
import { useIcons } from '../ui/theme/iconPacks';
import { useTextFonts } from '../ui/theme/textFonts';
import { THEMES, type ThemeName } from '../ui/theme/themes';
import { PAGES } from './pages';

const [FIRST_PAGE = ''] = Object.keys(PAGES);

const readAddress = () => {
  const { pathname, searchParams } = new URL(window.location.href);
  const page = pathname.split('/')[2] ?? '';
  const theme: ThemeName = searchParams.get('theme') === 'dark' ? 'DARK' : 'LIGHT';
  return { page: page in PAGES ? page : FIRST_PAGE, theme };
};

/** Every component of the kit in its states, at `/gallery/PAGE?theme=dark`. For developers: no release holds it. */
export default function Gallery() {
  const [{ page, theme }, setShown] = useState(readAddress);
  const icons = useIcons();
  useTextFonts();

  const show = (next: { page: string; theme: ThemeName }) => {
    window.history.replaceState(null, '', `/gallery/${next.page}?theme=${next.theme.toLowerCase()}`);
    setShown(next);
  };
  const otherTheme = theme === 'DARK' ? 'LIGHT' : 'DARK';
  const Content = PAGES[page];
  return (
    <SafeAreaProvider>
      <ThemeProvider theme={THEMES[theme].theme} icons={icons}>
        <View flex level="3">
          <View level="1">
            <ScrollView horizontal contentContainerStyle={layout.names}>
              <Button
                size="small"
                appearance="outline"
                icon={theme === 'DARK' ? 'sun' : 'moon'}
                accessibilityLabel={otherTheme}
                onPress={() => show({ page, theme: otherTheme })}
              />
              {Object.keys(PAGES).map(name => (
                <Button
                  key={name}
                  size="small"
                  appearance={name === page ? 'filled' : 'ghost'}
                  onPress={() => show({ page: name, theme })}
                >
                  {name}
                </Button>
              ))}
            </ScrollView>
          </View>
          <Suspense fallback={<Spinner fill />}>{Content && <Content key={page} />}</Suspense>
        </View>
      </ThemeProvider>
    </SafeAreaProvider>
  );
}

const layout = StyleSheet.create({ names: { padding: 8, gap: 4 } });
