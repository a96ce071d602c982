/*
 * Draws one row of a character's sheet, in a form chosen by the type of its field. Long texts,
 * numbers and all the rest differ in their content, but each ends in the same `Row`, which decides
 * what a press does: open the editor, explain the lock, or nothing. Only the long text has a state
 * of its own, whether it is expanded.
 */
import { memo, type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { CHARACTER_SHEET_FIELD_TYPES } from '../../core/constants';
import { useNavigation } from '../../core/navigation';
import { Toast } from '../../core/toast';
import { useTranslation } from '../../i18n';
import { ListItem, Text, TouchableOpacity, View } from '../../ui/kit';
import { useCutText } from '../../ui/kit/useCutText';
import { walkedRow } from '../../ui/kit/walkRows';
import { RowRule, surface } from '../surface';
import { type SheetAttributeProps, SheetNumberAtt, SheetTextAreaAtt, SheetTextAtt } from './attributes';
import type { SheetRow } from './useSheetSections';

interface Props extends SheetAttributeProps, Omit<SheetRow, 'item'> {
  campaignId: string;
  characterId: string;
  /** Others in the section can be edited, and all values end in one line. */
  keepsArrow: boolean;
  /** Of its section. */
  isFirst: boolean;
  isLast: boolean;
}

interface RowProps extends Props {
  content: ReactNode;
  separator?: ReactNode;
  isLow?: boolean;
}

function Row({
  campaignId,
  characterId,
  item,
  canEdit,
  isLocked,
  keepsArrow,
  content,
  separator,
  isLow,
}: RowProps) {
  const navigation = useNavigation();
  const { t } = useTranslation();
  const edit = () =>
    navigation.navigate('CHARACTER_SHEET_FIELD', { campaignId, characterId, fieldId: item.id });
  // Used only for a field that is locked and can't be edited by this user. One that can't be
  // edited for another reason gets no handler at all, so a press on it stays without an answer.
  const refuse = () => Toast.warning(t('client:character.sheet.lockedForPlayers', { name: item.label }));
  return (
    <ListItem
      title={content}
      right={!canEdit && keepsArrow && <View style={layout.noArrow} />}
      rightArrow={canEdit}
      onPress={canEdit ? edit : isLocked ? refuse : undefined}
      separator={separator}
      touchContainerStyle={[layout.row, isLow && layout.low]}
    />
  );
}

/**
 * Serves both for finding out whether the text is cut and for cutting it. With two different
 * numbers the toggle could appear under a text that is shown whole, or be missing under a cut one.
 */
const LINES = 2;

function LongTextRow(props: Props) {
  const { t } = useTranslation();
  const [isExpanded, setExpanded] = useState(false);
  const text = { children: props.entry?.value };
  // The toggle asks for `isExpanded` as well as `isCut`, so the way back remains while the whole
  // text is shown.
  const { isCut, shown, ruler } = useCutText(text, LINES, isExpanded);
  // Below what can be pressed: a button must not lie in another.
  const toggle = (isCut || isExpanded) && (
    <TouchableOpacity
      aria-expanded={isExpanded}
      onPress={() => setExpanded(!isExpanded)}
      style={layout.toggle}
    >
      <Text category="s2" status="info">
        {t(`client:components.showMore.${isExpanded ? 'less' : 'more'}`)}
      </Text>
    </TouchableOpacity>
  );
  // The number of lines stands after the spread and so wins over one in `shown`; undefined lifts
  // the limit.
  const content = (
    <>
      <SheetTextAreaAtt {...props} shown={{ ...shown, numberOfLines: isExpanded ? undefined : LINES }} />
      {ruler}
    </>
  );
  return <Row {...props} content={content} separator={toggle} />;
}

/**
 * Long texts have a component of their own because they need hooks: if a field changes its type,
 * React mounts another component instead of meeting other hooks in the same one.
 */
function RowOfType(props: Props) {
  if (props.item.type === CHARACTER_SHEET_FIELD_TYPES.TEXT_AREA) return <LongTextRow {...props} />;
  if (props.item.type === CHARACTER_SHEET_FIELD_TYPES.NUMBER)
    return <Row {...props} isLow content={<SheetNumberAtt {...props} />} />;
  return <Row {...props} content={<SheetTextAtt {...props} />} />;
}

/** One property of a character; a press leads to its editor. */
export const CharacterSheetField = memo(function CharacterSheetField(props: Props) {
  // The rule lies above each row but the first, so three rows get two rules. A single row is first
  // and last at once: it has no rule and still gets the style of the section's end.
  return (
    <View {...walkedRow} level="1" style={props.isLast && surface.bottom}>
      {!props.isFirst && <RowRule />}
      <RowOfType {...props} />
    </View>
  );
});
CharacterSheetField.displayName = 'CharacterSheetField';

/**
 * `low` is applied after `row` and replaces its vertical padding, 4 instead of 5, while the
 * horizontal one stays.
 */
const layout = StyleSheet.create({
  row: { paddingHorizontal: 10, paddingVertical: 5 },
  low: { paddingVertical: 4 },
  toggle: { alignSelf: 'flex-start', marginLeft: 15, paddingVertical: 6 },
  noArrow: { width: 12 },
});
