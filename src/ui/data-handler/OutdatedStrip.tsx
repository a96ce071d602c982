import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useTranslation } from '../../i18n';
import { Icon } from '../kit/Icon';
import { Spinner } from '../kit/Spinner';
import { Text } from '../kit/Text';
import { TouchableOpacity } from '../kit/Touchable';
import { useTheme } from '../theme/ThemeProvider';

interface Props {
  text?: string | null;
  isLoading: boolean;
  refetch?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** Above data that could not be brought up to date. */
export function OutdatedStrip({ text, isLoading, refetch, style }: Props) {
  const { t } = useTranslation();
  const { textHintColor, textPrimaryColor } = useTheme();
  return (
    <TouchableOpacity hitSlop={12} onPress={refetch} style={[layout.strip, style]}>
      <Icon name="alert-triangle-outline" size={20} fill={textHintColor} />
      <Text category="s2" appearance="hint" style={layout.text}>
        {text ?? t('client:template.dataHandlerView.outdatedText')}
      </Text>
      {isLoading ? (
        <Spinner size="tiny" />
      ) : (
        <Icon name="refresh-outline" size={16} fill={textPrimaryColor} />
      )}
    </TouchableOpacity>
  );
}

const layout = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
    marginHorizontal: 15,
    marginBottom: 10,
  },
  text: { flex: 1 },
});
