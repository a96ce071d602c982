/*
 * Draws the pending choices as a horizontal line of chips, or a note that nothing is chosen. It
 * keeps no state: keys come from the parent, titles are looked up among all options, and a press
 * on a chip hands its option back for the parent to remove.
 */
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../../i18n';
import { Icon } from '../../kit/Icon';
import { FlatList } from '../../kit/lists';
import { Text } from '../../kit/Text';
import { TouchableOpacity } from '../../kit/Touchable';
import { View } from '../../kit/View';
import { useTheme } from '../../theme/ThemeProvider';
import type { ListOption, OptionKey } from '../options';

interface Props {
  selectedKey: readonly OptionKey[];
  /** All options: a chip stays while a search hides its row. */
  data: readonly ListOption[];
  /**
   * May receive an object with nothing but `key`, so callers should rely on that alone.
   */
  onRemoveItem: (option: ListOption) => void;
}

/** What has been chosen so far, the newest first. */
export function SelectedData({ selectedKey, data, onRemoveItem }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  // Uses the same fixed height as the chips, so the rows below do not jump when the first option
  // is ticked.
  if (selectedKey.length === 0) {
    return (
      <View row center style={layout.line}>
        <Icon name="checkmark-square-2" size={16} />
        <Text category="label">{t('client:template.listSelector.noneSelected')}</Text>
      </View>
    );
  }
  // `toReversed` makes a copy, which leaves the order in the parent's state alone: keys 4, 7, 9
  // are drawn as 9, 7, 4.
  return (
    <View style={layout.line}>
      <FlatList
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        data={selectedKey.toReversed()}
        keyExtractor={String}
        contentContainerStyle={layout.chips}
        renderItem={({ item: key }) => {
          // A key that the screen started with may have no option here. Its chip has no title but
          // can still be removed.
          const option = data.find(one => one.key === key) ?? { key };
          return <Chip title={option.title} onPress={() => onRemoveItem(option)} theme={theme} />;
        }}
      />
    </View>
  );
}

/**
 * The default title keeps the word "undefined" out of the spoken label.
 */
function Chip({
  title = '',
  onPress,
  theme,
}: {
  title?: string;
  onPress: () => void;
  theme: ReturnType<typeof useTheme>;
}) {
  const { t } = useTranslation();
  return (
    <TouchableOpacity
      accessibilityLabel={`${t('shared:common.remove')} ${title}`}
      hitSlop={6}
      onPress={onPress}
      style={[layout.chip, { backgroundColor: theme.colorPrimary500 }]}
    >
      <Text category="label" color={theme.colorBasic100}>
        {title}
      </Text>
      <Icon name="close-circle" size={16} fill={theme.colorPrimary800} />
    </TouchableOpacity>
  );
}

const layout = StyleSheet.create({
  line: { height: 44, gap: 8 },
  chips: { alignItems: 'center', gap: 8, paddingHorizontal: 15 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 32,
    paddingHorizontal: 12,
    borderRadius: 16,
  },
});
