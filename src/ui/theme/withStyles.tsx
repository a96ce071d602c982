import { type ComponentType, memo, type Ref, useMemo } from 'react';
import { StyleSheet } from 'react-native';
import type { Theme } from './processTheme';
import { useTheme } from './ThemeProvider';

type Sheet = StyleSheet.NamedStyles<Record<string, object>>;

/** Gives a component `themedStyle`, a style sheet made from the theme and made again only when that changes. */
export const withStylesCreator =
  <S extends Sheet>(createStyles: (theme: Theme) => S) =>
  <P extends { themedStyle: S }>(Component: ComponentType<P>) => {
    function Themed(props: Omit<P, 'themedStyle'> & { ref?: Ref<unknown> }) {
      const theme = useTheme();
      const themedStyle = useMemo(() => StyleSheet.create(createStyles(theme)), [theme]);
      return <Component {...(props as P)} themedStyle={themedStyle} />;
    }
    Themed.displayName = Component.displayName ?? Component.name;
    return memo(Themed);
  };

/**
 * A reference is an ordinary property, so it reaches the component either way.
 * @public
 */
export const withStylesAndRefCreator = withStylesCreator;
