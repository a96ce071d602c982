/*
 * Shows the delete button for a section or a field, with a warning below it for a field. Pressing
 * it takes the item out of the shared working copy, logs that, and leaves the screen on which the
 * button stands.
 */
import { StyleSheet } from 'react-native';
import { logEvent } from '../../core/analytics';
import { useNavigation } from '../../core/navigation';
import type { SheetTemplateItem } from '../../core/records';
import { useTranslation } from '../../i18n';
import { Button, Text, View } from '../../ui/kit';
import { isSection, recalculateDefaults, removeItem } from './items';
import { changeWithLoss, useWorkingCopy } from './workingCopy';

interface DeleteItemProps {
  campaignId: string;
  item: SheetTemplateItem;
  /** Lets the screen go without a question. */
  release: () => void;
}

/** Needs no question: the template's editor can take it back. */
export function DeleteItem({ campaignId, item, release }: DeleteItemProps) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [, setCopy] = useWorkingCopy(campaignId);
  // Picks the button's text and whether the warning is shown.
  const isHead = isSection(item);

  const remove = () => {
    setCopy(copy => {
      const rest = removeItem(copy.items, item.id);
      // removeItem gives back an equally long list when the id is unknown, as on a second press.
      // Returning the same copy then leaves the state untouched.
      if (rest.length === copy.items.length) return copy;
      return changeWithLoss(copy, isHead ? rest : recalculateDefaults(rest));
    });
    logEvent('SHEET_TEMPLATE_ITEM_DELETED', { type: item.type });
    // Has to come before goBack, or the screen could still ask about unsaved input for an item
    // that is already gone.
    release();
    navigation.goBack();
  };
  return (
    <View align="center" style={layout.loss}>
      <Button size="small" status="danger" appearance="outline" icon="trash-2-outline" onPress={remove}>
        {t(`client:sheetTemplate.edit.${isHead ? 'deleteSection' : 'deleteProperty'}`)}
      </Button>
      {!isHead && (
        <Text category="c1" appearance="hint" textAlign="center">
          <Text status="danger">* </Text>
          {t('client:sheetTemplate.edit.deletePropertyWarning')}
        </Text>
      )}
    </View>
  );
}

const layout = StyleSheet.create({ loss: { marginTop: 24, gap: 8 } });
