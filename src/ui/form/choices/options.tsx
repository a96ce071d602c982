import type { ReactNode } from 'react';
import type { ImageSourcePropType } from 'react-native';
import { Icon } from '../../kit/Icon';
import { Image } from '../../kit/Image';
import { Text, type TextCategory } from '../../kit/Text';
import { View } from '../../kit/View';
import { useTheme } from '../../theme/ThemeProvider';

interface OptionText {
  label?: ReactNode;
  subtitle?: ReactNode;
  icon?: string;
  iconImage?: ImageSourcePropType;
  iconColor?: string;
  disabled?: boolean;
}

export interface Option<Value> extends OptionText {
  value: Value;
}

/** What stands beside the mark of a choice. */
export function ChoiceLabel({
  label,
  subtitle,
  icon,
  iconImage,
  iconColor,
  disabled,
  category = 'p1',
}: OptionText & { category?: TextCategory }) {
  const theme = useTheme();
  const off = disabled && theme.textDisabledColor;
  return (
    <View flex row align="center" style={{ gap: 12 }}>
      {!!iconImage && <Image source={iconImage} size={24} tintColor={off || iconColor} />}
      {!!icon && <Icon name={icon} size={24} fill={off || iconColor} />}
      <View flex>
        <Text category={category} color={off}>
          {label}
        </Text>
        {!!subtitle && (
          <Text category="c1" appearance="hint" color={off}>
            {subtitle}
          </Text>
        )}
      </View>
    </View>
  );
}
