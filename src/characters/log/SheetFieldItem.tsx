/*
 * Shows how one sheet property changed: its label, the old entry if there was one, an arrow and
 * the new entry. Both entries go through `Side`, which picks the text style and adds a modifier
 * chip where `getShowBadge` asks for it. Text areas put the two sides below each other with a
 * downward arrow, other types side by side.
 */
import { StyleSheet } from 'react-native';
import { CHARACTER_SHEET_FIELD_TYPES } from '../../core/constants';
import type { SheetEntry, SheetTemplateItem } from '../../core/records';
import { useTranslation } from '../../i18n';
import { writeNumber } from '../../i18n/numbers';
import { getShowBadge } from '../../messaging/sheets/recalculation';
import { Text, View } from '../../ui/kit';
import { SheetLabel } from '../sheet/attributes';
import { ChangeArrow } from './ChangeContainer';
import { ChangeSides, ModifierChip } from './items';

const { NUMBER, TEXT_AREA } = CHARACTER_SHEET_FIELD_TYPES;

interface SideProps {
  entry?: SheetEntry | null;
  item?: SheetTemplateItem;
  isOld?: boolean;
}

function Side({ entry, item, isOld }: SideProps) {
  const { t } = useTranslation();
  const value = entry?.value;
  // Only the new side can be blank, and a missing entry counts as well. 0 and false are values:
  // going from 3 to 0 shows 0, going from 3 to an empty string shows the text for blank.
  const isBlank = !isOld && (value === undefined || value === null || value === '');
  return (
    <View row align="center" style={layout.side}>
      <Text
        category={item?.type === NUMBER && !isBlank ? 'h4' : 'p2'}
        appearance={isOld || isBlank ? 'hint' : 'default'}
        italic={value === ''}
        style={layout.value}
      >
        {isBlank ? t('client:character.log.setToBlank') : writeNumber(value)}
      </Text>
      {getShowBadge(item?.haveModifier, entry?.modifier) && (
        <ModifierChip value={entry?.modifier} isOld={isOld} />
      )}
    </View>
  );
}

interface Props {
  oldValue?: SheetEntry | null;
  newValue?: SheetEntry | null;
  /** As it was at the time of the change. */
  item?: SheetTemplateItem;
}

/** What a change says of one property of the sheet. */
export function SheetFieldItem({ oldValue, newValue, item }: Props) {
  // Without an `item` the type is unknown, and the sides stay in a row.
  const isStacked = item?.type === TEXT_AREA;
  const sides = (
    <>
      {oldValue && (
        <>
          <Side entry={oldValue} item={item} isOld />
          <ChangeArrow icon={isStacked ? 'arrowhead-down-outline' : undefined} />
        </>
      )}
      <Side entry={newValue} item={item} />
    </>
  );
  // With no old entry, `sides` holds the new one alone, without an arrow.
  return (
    <>
      {item && <SheetLabel item={item} small />}
      {isStacked ? <View style={layout.stack}>{sides}</View> : <ChangeSides>{sides}</ChangeSides>}
    </>
  );
}

const layout = StyleSheet.create({
  side: { flexShrink: 1, gap: 8 },
  stack: { gap: 4, marginTop: 2 },
  value: { flexShrink: 1, fontVariant: ['tabular-nums'] },
});
