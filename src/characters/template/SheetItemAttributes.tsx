/*
 * Puts a row of small marks under a field's label, one for each property that is set, and below it
 * the default value if the caller asks for it. Each mark carries a translated label for screen
 * readers, as its picture says nothing to them.
 */
import { StyleSheet } from 'react-native';
import formula from '../../../common/assets/images/chat/function.png';
import type { SheetTemplateItem } from '../../core/records';
import { useTranslation } from '../../i18n';
import { writeNumber } from '../../i18n/numbers';
import { Icon, Image, Text, useTheme, View } from '../../ui/kit';
import { useValueColor } from '../sheet/attributes';

/**
 * Shown in this order. Each name is a property of the item itself, except formula, which belongs
 * to the default value; that entry has no icon and is drawn from the imported image instead.
 */
const MARKS = [
  { name: 'locked', icon: 'lock-outline', label: 'lockedLabel' },
  { name: 'hidden', icon: 'eye-off-outline', label: 'hidden' },
  { name: 'haveModifier', icon: 'pricetags-outline', label: 'modifier' },
  { name: 'formula', label: 'expressionFormula' },
  { name: 'description', icon: 'file-text-outline', label: 'fieldDescription' },
] as const;

interface SheetItemAttributesProps {
  item: SheetTemplateItem;
  /**
   * Left out or false, the value stays hidden, but a formula behind it still gets its mark.
   */
  displayDefaultValue?: boolean;
}

/** What a field of the template has beside its name. */
export function SheetItemAttributes({ item, displayDefaultValue }: SheetItemAttributesProps) {
  const theme = useTheme();
  const { t } = useTranslation();
  // The empty object stands in for a missing default. The formula is renamed because the image
  // import already has that name.
  const { formula: defaultFormula, value } = item.defaultValue ?? {};
  const color = useValueColor(value);
  // Goes by truthiness: a locked field with an empty description and a default formula gets two
  // marks, the lock and the formula.
  const marks = MARKS.filter(({ name }) => (name === 'formula' ? defaultFormula : item[name]));
  return (
    <>
      {marks.length > 0 && (
        <View row style={layout.marks}>
          {marks.map(({ name, label, ...mark }) => (
            <View key={name} accessible role="img" aria-label={t(`client:sheetTemplate.edit.${label}`)}>
              {'icon' in mark ? (
                <Icon name={mark.icon} size={16} fill={theme.textHintColor} />
              ) : (
                <Image source={formula} size={16} tintColor={theme.textHintColor} />
              )}
            </View>
          ))}
        </View>
      )}
      {displayDefaultValue && value != null && value !== '' && (
        <Text category="c1" appearance="hint" color={color} italic numberOfLines={2}>
          {writeNumber(value)}
        </Text>
      )}
    </>
  );
}

const layout = StyleSheet.create({ marks: { gap: 8, marginTop: 2 } });
