/*
 * Edits one inventory item, or creates one when the route has no itemId. The stored item feeds
 * useEditor, which supplies the form with its rules and its save. Saving and removing both go
 * through update, which builds a patch from the character as it is at that moment and writes it in
 * one call, recalculated formulas included. If the character or the item disappears meanwhile,
 * saving writes nothing and hands what was typed to tellGone.
 */
import kebabCase from 'lodash/kebabCase';
import { StyleSheet } from 'react-native';
import { useEditor } from '../../app/navigation/useEditor';
import { logEvent } from '../../core/analytics';
import { FIELD_LIMITS } from '../../core/constants';
import { unknownError } from '../../core/errors';
import { getInventoryItemConstraints, validate } from '../../core/formRules';
import { generateShortId } from '../../core/ids';
import { useNavigation } from '../../core/navigation';
import type { InventoryItem } from '../../core/records';
import type { ScreenProps } from '../../core/routes';
import { Toast } from '../../core/toast';
import { useLastSeen } from '../../data/accessors/memo';
import { useCombinedMeta } from '../../data/app';
import { useTranslation } from '../../i18n';
import { fsCampaignsCharacters } from '../../messaging/chats/references';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { useCharacterSheet, useSheetTemplate } from '../../messaging/sheets/accessors';
import { DataHandlerView } from '../../ui/data-handler';
import { Button, Form, Screen, Text } from '../../ui/kit';
import { canHover } from '../../ui/kit/pointer';
import { confirm } from '../../ui/modal';
import { describeEdit } from '../refused/describeEdit';
import { tellGone } from '../refused/offerText';
import { getItemPatch, getItemRemoval } from './itemPatch';
import { noteRemoval } from './returnedItems';

/**
 * What a new item starts from. As a constant it is the same object at each drawing.
 */
const NEW: Partial<InventoryItem> = { quantity: 1 };

/** Creates a thing that a character carries, or changes or removes it. */
export function CharacterInventoryField({ route: { params } }: ScreenProps<'CHARACTER_INVENTORY_ITEM'>) {
  const { campaignId, characterId, itemId } = params;
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [found, characterMeta] = useCharacterSheet(campaignId, characterId);
  const [template, templateMeta] = useSheetTemplate(campaignId);
  const meta = useCombinedMeta(characterMeta, templateMeta);
  const canEditLocked = useCampaignPermissions(campaignId, characterId)[ACTIONS.CHARACTER_FIELDS.EDIT_LOCKED];

  // Fed to the form's data view and to the name check in place of found, which may become empty
  // while the screen is open.
  const character = useLastSeen(found);
  // Undefined for an itemId that the inventory does not hold, for example after it was removed
  // elsewhere; that makes isGone true. A new item has NEW here, so for it only a missing character
  // counts as gone.
  const stored = itemId ? found?.inventory?.[itemId] : NEW;
  const known = useLastSeen(stored);

  // Takes the function that builds the patch, since getItemPatch and getItemRemoval need the same
  // place. Errors of the write are passed on to the caller.
  const update = async (getPatch: (place: Parameters<typeof getItemRemoval>[0]) => object) => {
    if (!found) return;
    // A new item gets its id here, at the time of saving, so a second try after a failure draws
    // another one.
    const place = { character: found, template, itemId: itemId ?? generateShortId(), canEditLocked };
    await fsCampaignsCharacters(campaignId).update(characterId, getPatch(place));
  };
  // Release is taken out because remove calls it; the rest is spread into the form. In the rules,
  // "Long Rope" and "long  rope" both become "long-rope" and so count as the same name, while the
  // name itself is saved as typed.
  const { release, ...editor } = useEditor<Partial<InventoryItem>>({
    context: 'CharacterInventoryItem onSave',
    stored: known ?? NEW,
    // Names that differ only in case or spacing would be one reference to formulas. "???" has no words, but is a name.
    rules: item =>
      validate(
        { ...item, name: kebabCase(item.name) || item.name },
        getInventoryItemConstraints(character?.inventory, itemId),
      ),
    describe: item => describeEdit({ 'inventory.item': item }, []).join('\n'),
    isGone: !found || !stored,
    save: async item => {
      // The message names what was lost: the item if the character is still there, otherwise the
      // character. The result of tellGone is returned in place of true, and neither the event nor
      // the toast follows.
      if (!found || !stored)
        return tellGone((found ? known?.name : character?.name) ?? '', { 'inventory.gone': item });
      // The item's id is not set here; getItemPatch writes it from the place.
      await update(place => getItemPatch(place, { ...item, name: item.name ?? '' }));
      logEvent(itemId ? 'INVENTORY_ITEM_UPDATED' : 'INVENTORY_ITEM_CREATED');
      Toast.success(t(`client:characterInventory.${itemId ? 'itemUpdated' : 'itemCreated'}`));
      return true;
    },
  });
  // Everything after the write depends on its success. On an error the screen stays open, with no
  // toast and no note of a removal.
  const remove = async () => {
    try {
      await update(getItemRemoval);
    } catch (error) {
      unknownError(error, 'CharacterInventoryItem deleteItem');
      return;
    }
    // Noted only after the write went through, and under both ids, since an item id belongs to one
    // character's inventory.
    if (itemId) noteRemoval(characterId, itemId);
    logEvent('INVENTORY_ITEM_DELETED');
    Toast.success(t('client:characterInventory.itemDeleted'));
    // Released before going back, the same order as when a formula is confirmed.
    release();
    navigation.goBack();
  };
  const askToRemove = () =>
    confirm({
      title: t('client:characterInventory.delete'),
      message: t('client:characterInventory.deleteMessage'),
      confirmText: t('shared:common.delete'),
      destructive: true,
      // The promise can be dropped because remove handles a failed write itself.
      onConfirm: () => void remove(),
    });

  return (
    <Screen>
      <DataHandlerView data={character} meta={meta}>
        <Form {...editor} contentPadding={15} contentContainerStyle={layout.content}>
          <Text category="c1" appearance="hint" italic mb={8}>
            {t('client:characterInventory.details')}
          </Text>
          <Form.Input
            field="name"
            label={t('client:characterInventory.name')}
            required
            autoFocus={!itemId && canHover()}
            maxLength={FIELD_LIMITS.INVENTORY_NAME}
          />
          <Form.Input
            field="value"
            label={t('client:characterInventory.value')}
            maxLength={FIELD_LIMITS.INVENTORY_VALUE}
            hideRemainingChars
          />
          <Form.Input
            field="modifier"
            label={t('client:characterInventory.modifier')}
            maxLength={FIELD_LIMITS.INVENTORY_MODIFIER}
            hideRemainingChars
          />
          <Form.Input field="quantity" label={t('client:characterInventory.quantity')} number />
          <Form.Input
            field="description"
            label={t('client:characterInventory.description')}
            multiline
            dynamicHeight
            maxLength={FIELD_LIMITS.INVENTORY_DESCRIPTION}
          />
          {!!itemId && (
            <Button
              size="small"
              status="danger"
              appearance="outline"
              icon="trash-2-outline"
              onPress={askToRemove}
              style={layout.remove}
            >
              {t('client:characterInventory.deleteItem')}
            </Button>
          )}
        </Form>
      </DataHandlerView>
    </Screen>
  );
}

const layout = StyleSheet.create({
  content: { gap: 6 },
  remove: { alignSelf: 'center', marginTop: 24 },
});
