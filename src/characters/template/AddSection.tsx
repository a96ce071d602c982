/*
 * Two controls for the end of the template editor: one adds a section, the other offers the
 * example while the template is empty. Neither holds state; what a press does is up to the caller.
 */
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n';
import { Button, Dash, Text, useTheme, View } from '../../ui/kit';

export function AddSection({ onPress }: { onPress: () => void }) {
  const theme = useTheme();
  const { t } = useTranslation();
  return (
    <View align="center" style={layout.add}>
      <Dash dashThickness={1} dashGap={5} dashLength={6} dashColor={theme.fieldEdge} style={layout.dash} />
      <Button size="small" appearance="outline" icon="folder-add-outline" onPress={onPress}>
        {t('client:sheetTemplate.newSection')}
      </Button>
    </View>
  );
}

/**
 * The caller decides when the template counts as empty, as nothing is checked here.
 */
export function SheetTemplateEmptyFooter({ onApply }: { onApply: () => void }) {
  const { t } = useTranslation();
  return (
    <View align="center" style={layout.footer}>
      <Text appearance="hint" category="p2">
        {t('client:sheetTemplate.emptyFooterTitle')}
      </Text>
      <Button size="small" appearance="ghost" onPress={onApply}>
        {t('client:sheetTemplate.useDnDExample')}
      </Button>
    </View>
  );
}

/**
 * The dash has to stretch by itself, since its parent centres its children and would otherwise not
 * give it the full width.
 */
const layout = StyleSheet.create({
  add: { marginTop: 4, paddingBottom: 24, gap: 12 },
  dash: { alignSelf: 'stretch', marginHorizontal: 16 },
  footer: { paddingVertical: 20, gap: 4 },
});
