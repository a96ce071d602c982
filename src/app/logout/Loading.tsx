import { Screen } from '../../ui/kit/Screen';
import { Spinner } from '../../ui/kit/Spinner';
import { useTheme } from '../../ui/theme/ThemeProvider';

/** Stands in the app's place while a user's data is removed. */
export function Loading() {
  const theme = useTheme();
  return (
    <Screen style={{ backgroundColor: theme.colorPrimary500 }}>
      <Spinner fill color={theme.colorBasic100} />
    </Screen>
  );
}
