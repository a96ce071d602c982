import { StyleSheet } from 'react-native';
import type { SheetEntry } from '../../core/records';
import { useTranslation } from '../../i18n';
import { HR, Text, useTheme, View } from '../../ui/kit';

export const Rule = () => {
  const theme = useTheme();
  return <HR marginHorizontal={0} marginVertical={8} color={theme.colorBasicTransparent200} />;
};

/** What a formula gives. */
export function ResultField({ value }: Pick<SheetEntry, 'value'>) {
  const { t } = useTranslation();
  return (
    <View row align="center" justify="space-between" style={layout.result}>
      <Text category="label">{t('shared:common.result')}</Text>
      <Text category="h2" appearance={value == null ? 'hint' : 'default'} style={layout.value}>
        {value ?? '--'}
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
  result: { minHeight: 40, gap: 12 },
  value: { flexShrink: 1, textAlign: 'right', fontVariant: ['tabular-nums'] },
  description: { gap: 4, marginTop: 12 },
});
