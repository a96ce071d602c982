/*
 * Sets a centred heading in a light theme colour, with an optional paragraph below it.
 */
import type { ReactNode } from 'react';
import { Text } from '../../ui/kit/Text';
import { View } from '../../ui/kit/View';
import { useTheme } from '../../ui/theme/ThemeProvider';

/** On the picture, whatever the theme. */
export function AuthTexts({ title, children }: { title: string; children?: ReactNode }) {
  const { colorBasic100: light } = useTheme();
  // `!!` turns an empty text into `false`, so that no blank paragraph, and no gap before it, is
  // left under the title.
  return (
    <View style={{ gap: 4 }}>
      <Text category="h4" textAlign="center" color={light} accessibilityRole="header" isTitle>
        {title}
      </Text>
      {!!children && (
        <Text textAlign="center" color={light}>
          {children}
        </Text>
      )}
    </View>
  );
}
