import { memo } from 'react';
import { type ImageSourcePropType, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useTheme } from '../theme/ThemeProvider';
import { Icon } from './Icon';
import { Image } from './Image';
import { Text } from './Text';
import { type Level, View } from './View';

export interface Placeholder {
  iconName?: string;
  /** Shown instead of the icon. */
  imageSource?: ImageSourcePropType;
  title?: string;
  text?: string;
}

const DEFAULT_PLACEHOLDER: Placeholder = {
  iconName: 'clipboard-outline',
  title: 'Selecione um item',
  text: 'Selecione um item na lista ao lado para ter acesso a maiores detalhes.',
};

interface Props {
  customProps?: Placeholder;
  style?: StyleProp<ViewStyle>;
  withBorder?: boolean;
  level?: Level;
}

export const PlaceholderView = memo(function PlaceholderView({
  customProps = DEFAULT_PLACEHOLDER,
  style,
  withBorder,
  level = '1',
}: Props) {
  const { colorBasic600, textHintColor, borderBasicColor4 } = useTheme();
  const { iconName, imageSource, title, text } = customProps;
  return (
    <View
      level={level}
      flex
      center
      p={15}
      style={[withBorder && [layout.border, { borderColor: borderBasicColor4 }], style]}
    >
      {imageSource ? (
        <Image source={imageSource} size={120} tintColor={colorBasic600} />
      ) : (
        !!iconName && <Icon name={iconName} size={120} fill={colorBasic600} />
      )}
      {!!title && (
        <Text category="h4" textAlign="center" color={textHintColor} mv={10}>
          {title}
        </Text>
      )}
      {!!text && (
        <Text category="c2" textAlign="center" color={textHintColor} mv={10}>
          {text}
        </Text>
      )}
    </View>
  );
});
PlaceholderView.displayName = 'PlaceholderView';

const layout = StyleSheet.create({ border: { borderLeftWidth: 2, borderStyle: 'dashed' } });
