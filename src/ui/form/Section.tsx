import { memo, type ReactNode } from 'react';
import { Text } from '../kit/Text';
import { type KitViewProps, View } from '../kit/View';

export interface SectionProps extends KitViewProps {
  title?: ReactNode;
  subtitle?: ReactNode;
  /** Beside the title. */
  accessory?: ReactNode;
}

/** A heading between fields. */
export const Section = memo(function Section({ title, subtitle, accessory, style, ...rest }: SectionProps) {
  return (
    <View {...rest} style={[{ marginTop: 24, marginBottom: 8 }, style]}>
      <View row align="center" style={{ gap: 8 }}>
        <Text category="h6" accessibilityRole="header" style={{ flexShrink: 1 }}>
          {title}
        </Text>
        {accessory}
      </View>
      {!!subtitle && (
        <Text category="c1" appearance="hint" mt={2}>
          {subtitle}
        </Text>
      )}
    </View>
  );
});
Section.displayName = 'Section';
