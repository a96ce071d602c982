/*
 * Draws the small tinted tile that shows an item's type, for fields and section headers alike.
 */
import { StyleSheet } from 'react-native';
import textArea from '../../../common/assets/images/menu/text-area.png';
import { CHARACTER_SHEET_FIELD_TYPES, type SheetFieldType } from '../../core/constants';
import { Icon, Image, useTheme, View } from '../../ui/kit';

const { TEXT, TEXT_AREA, NUMBER, SECTION } = CHARACTER_SHEET_FIELD_TYPES;
/**
 * TEXT_AREA has no entry, because its picture is an image and not a named icon.
 */
const ICONS: Partial<Record<SheetFieldType, string>> = {
  [TEXT]: 'text-outline',
  [NUMBER]: 'hash-outline',
  [SECTION]: 'folder',
};

export function SheetItemType({ type }: { type: SheetFieldType }) {
  const theme = useTheme();
  // Undefined for a type that isn't listed; unless that is TEXT_AREA, the tile stays empty but
  // keeps its size, so labels remain aligned.
  const icon = ICONS[type];
  return (
    <View center style={[layout.tile, { backgroundColor: theme.colorPrimaryTransparent100 }]}>
      {type === TEXT_AREA && <Image source={textArea} size={18} tintColor={theme.textPrimaryColor} />}
      {!!icon && <Icon name={icon} size={18} fill={theme.textPrimaryColor} />}
    </View>
  );
}

const layout = StyleSheet.create({
  tile: { width: 32, height: 32, borderRadius: 8, marginRight: 12 },
});
