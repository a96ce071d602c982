/*
 * Small pieces for a form that edits one sheet value: a switch for formulas, a checkbox for the
 * template's value, a divider, a result line and a description. They hold no state of their own;
 * values come in as props, and a choice goes back through onChange. Both choices are memoized, so
 * they are drawn again when a prop, the language or the theme changes.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import type { SheetEntry } from '../../core/records';
import { useTranslation } from '../../i18n';
import { writeNumber } from '../../i18n/numbers';
import { ATTRIBUTE_CHAR } from '../../messaging/text/markers';
import { Form, HR, Text, useTheme, View } from '../../ui/kit';

/**
 * Spread whole into the kit's control. Label and subtitle come after the spread, so a prop of
 * either name could not replace them.
 */
interface ChoiceProps {
  value: boolean;
  /** The same function at each drawing, so that typing does not draw the choice again. */
  onChange: (value: boolean) => void;
  disabled?: boolean;
}

/** Whether the value comes from formulas. */
export const ExpressionSwitch = memo(function ExpressionSwitch(props: ChoiceProps) {
  // The rule is drawn together with the switch, so a form that leaves out the switch gets no stray
  // line.
  const { t } = useTranslation();
  return (
    <>
      <Form.Switch
        {...props}
        label={t('client:sheetTemplate.edit.useExpression')}
        subtitle={t('client:sheetTemplate.edit.useExpressionDescription', { char: ATTRIBUTE_CHAR })}
      />
      <Rule />
    </>
  );
});
ExpressionSwitch.displayName = 'ExpressionSwitch';

/** Whether the value follows the template. */
export const DefaultCheckbox = memo(function DefaultCheckbox(props: ChoiceProps) {
  const { t } = useTranslation();
  const theme = useTheme();
  return (
    <View style={[layout.restore, { backgroundColor: theme.backgroundBasicColor2 }]}>
      <Form.Checkbox
        {...props}
        label={t('client:character.sheet.defaultValueRestoreLabel')}
        subtitle={t('client:character.sheet.defaultValueRestoreSubtitle')}
      />
    </View>
  );
});
DefaultCheckbox.displayName = 'DefaultCheckbox';

/**
 * Declared below ExpressionSwitch, which is fine because it is looked up at drawing, when the
 * module has already run.
 */
export const Rule = () => {
  const theme = useTheme();
  return <HR marginHorizontal={0} marginVertical={8} color={theme.colorBasicTransparent200} />;
};

/** What a formula gives. */
export function ResultField({ value }: Pick<SheetEntry, 'value'>) {
  // Null and undefined look like a hint, while 0 is a real result and keeps the default look.
  const { t } = useTranslation();
  return (
    <View row align="center" justify="space-between" style={layout.result}>
      <Text category="label">{t('shared:common.result')}</Text>
      <Text category="h2" appearance={value == null ? 'hint' : 'default'} style={layout.value}>
        {writeNumber(value) ?? '--'}
      </Text>
    </View>
  );
}

export function Description({ text }: { text: string }) {
  const { t } = useTranslation();
  return (
    <View style={layout.description}>
      <Text category="label">{t('client:sheetTemplate.edit.fieldDescription')}</Text>
      <Text italic appearance="hint">
        {text}
      </Text>
    </View>
  );
}

const layout = StyleSheet.create({
  restore: { marginTop: 16, paddingHorizontal: 12, paddingVertical: 6, borderRadius: 12 },
  result: { minHeight: 40, gap: 12 },
  value: { flexShrink: 1, textAlign: 'right', fontVariant: ['tabular-nums'] },
  description: { gap: 4, marginTop: 12 },
});
