/*
 * Draws what stands in a row of the sheet: a label with its marks, a value and sometimes a
 * modifier badge. The template item tells what the field is, the entry what the character holds
 * there. A number stands beside its label, while both kinds of text stand below theirs in a shared
 * frame. The three share one rule for the colour of the value and fall back to two dashes.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { FIELD_LIMITS } from '../../core/constants';
import type { SheetEntry, SheetTemplateItem } from '../../core/records';
import { useTranslation } from '../../i18n';
import { writeNumber } from '../../i18n/numbers';
import { ROLL_ERROR } from '../../messaging/dice/rollMarkup';
import { getShowBadge } from '../../messaging/sheets/recalculation';
import { limitText } from '../../messaging/text/escaping';
import { Icon, Text, useTheme, View } from '../../ui/kit';
import type { KitTextProps } from '../../ui/kit/Text';
import { ModifierBadge } from '../ModifierBadge';

// What a row of the sheet shows, by the type of its property.

export interface SheetAttributeProps {
  item: SheetTemplateItem;
  entry?: SheetEntry | null;
  characterColor?: unknown;
}

/**
 * Asks for three properties only, so that a label can be drawn without a whole template item.
 */
interface SheetLabelProps {
  item: Pick<SheetTemplateItem, 'label' | 'hidden' | 'locked'>;
  small?: boolean;
}

/**
 * An icon alone has no text, so the view around it takes the role of an image and carries the
 * translated name.
 */
function Mark({ icon, name }: { icon: string; name: string }) {
  const { fieldEdge } = useTheme();
  return (
    <View role="img" aria-label={name}>
      <Icon name={icon} size={14} fill={fieldEdge} />
    </View>
  );
}

/** With the marks that tell those who may see or edit such properties. */
export function SheetLabel({ item, small }: SheetLabelProps) {
  const { t } = useTranslation();
  return (
    <View row align="center" style={layout.label}>
      <Text category={small ? 'c1' : 's1'} appearance={small ? 'hint' : 'default'} style={layout.shrink}>
        {item.label}
      </Text>
      {item.hidden && <Mark icon="eye-off" name={t('client:sheetTemplate.edit.hidden')} />}
      {item.locked && <Mark icon="lock" name={t('client:sheetTemplate.edit.lockedLabel')} />}
    </View>
  );
}

/**
 * Needs both sides: the template's `haveModifier` and the modifier of the entry. Null instead of
 * an empty view keeps the row from adding a gap for it.
 */
function Badge({ item, entry, characterColor }: SheetAttributeProps) {
  if (!getShowBadge(item.haveModifier, entry?.modifier)) return null;
  return <ModifierBadge value={entry?.modifier} characterColor={characterColor} />;
}

/**
 * Zero and an empty text are values, not missing ones, so a plain falsy check would be wrong here.
 */
const isMissing = (value: unknown) => value === undefined || value === null;

/** A value that is not there steps back, a formula that failed stands out. */
export const useValueColor = (value: unknown) => {
  const theme = useTheme();
  // Gives false for an ordinary value such as 0 or 12, which then names no colour of its own.
  return isMissing(value) ? theme.textHintColor : value === ROLL_ERROR && theme.textDangerColor;
};

export function SheetNumberAtt(props: SheetAttributeProps) {
  const value = props.entry?.value;
  return (
    <View row align="center" style={layout.number}>
      <View flex>
        <SheetLabel item={props.item} />
      </View>
      <Badge {...props} />
      <Text category="h1" textAlign="right" color={useValueColor(value)} style={layout.value}>
        {writeNumber(value) ?? '--'}
      </Text>
    </View>
  );
}

/**
 * The badge stands outside the flexible column, so it is centred against label and value together.
 */
function LabelAbove({ children, ...props }: SheetAttributeProps & { children: ReactNode }) {
  return (
    <View row align="center" style={layout.text}>
      <View flex>
        <SheetLabel item={props.item} small />
        {children}
      </View>
      <Badge {...props} />
    </View>
  );
}

/**
 * The text is cut to the limit for sheet values, unlike that of a text area, which is bounded by
 * its lines.
 */
export function SheetTextAtt(props: SheetAttributeProps) {
  const value = props.entry?.value;
  return (
    <LabelAbove {...props}>
      <Text color={useValueColor(value)}>
        {limitText(writeNumber(value), FIELD_LIMITS.SHEET_VALUE) ?? '--'}
      </Text>
    </LabelAbove>
  );
}

/** `shown` limits and measures the lines. */
export function SheetTextAreaAtt({ shown, ...props }: SheetAttributeProps & { shown: KitTextProps }) {
  // `shown` is taken out of the props, so it reaches the text but not the frame. It is spread
  // before the colour and therefore can't replace it.
  const value = props.entry?.value;
  return (
    <LabelAbove {...props}>
      <Text {...shown} color={useValueColor(value)}>
        {value ?? '--'}
      </Text>
    </LabelAbove>
  );
}

/**
 * Digits of equal width and a minimum width keep short numbers aligned from row to row. Shrinking
 * lets a long label give way to its marks.
 */
const layout = StyleSheet.create({
  label: { gap: 6 },
  shrink: { flexShrink: 1 },
  number: { gap: 8 },
  value: { minWidth: 46, flexShrink: 1, fontVariant: ['tabular-nums'] },
  text: { gap: 8 },
});
