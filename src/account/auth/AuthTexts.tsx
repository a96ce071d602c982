import type { ReactNode } from 'react';
import { Text, useTheme, View } from '../../ui/kit';

/** On the picture, whatever the theme. */
export function AuthTexts({ title, children }: { title: string; children?: ReactNode }) {
  const { colorBasic100: light } = useTheme();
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
