/*
 * Edits one value of a character's sheet and saves it together with what is computed from it. The
 * campaign's template describes the field and its default, and the character holds the entry. That
 * entry is edited as form values and turned back into its stored shape to be checked, described
 * and saved. Saving puts it into the current sheet, settles the whole sheet and writes the
 * resulting patch.
 */
import isEmpty from 'lodash/isEmpty';
import { useCallback } from 'react';
import { StyleSheet } from 'react-native';
import { useHeaderTitleOptions } from '../../app/navigation/headerOptions';
import { useEditor } from '../../app/navigation/useEditor';
import { logEvent } from '../../core/analytics';
import { ERROR_CODES } from '../../core/errorCodes';
import { CHARACTER_SHEET_FIELD, validate } from '../../core/formRules';
import type { ScreenProps } from '../../core/routes';
import { useCombinedMeta } from '../../data/accessors/combinedMeta';
import { useLastSeen } from '../../data/accessors/memo';
import { useTranslation } from '../../i18n';
import { fsCampaignsCharacters } from '../../messaging/chats/references';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { useCharacterSheet, useSheetTemplate } from '../../messaging/sheets/accessors';
import { getSheetPatch } from '../../messaging/sheets/changes';
import { rollDefault, settleSheet } from '../../messaging/sheets/recalculation';
import { DataHandlerView } from '../../ui/data-handler';
import { useLatest } from '../../ui/form/fieldHooks';
import { Form, Screen } from '../../ui/kit';
import { describeEdit } from '../refused/describeEdit';
import { tellGone } from '../refused/offerText';
import { type EntryValues, toEntry, toEntryValues } from './entryValues';
import { DefaultCheckbox } from './parts';
import { SheetFieldForm } from './SheetFieldForm';

/**
 * Checks the entry in the shape in which it is stored. The errors are put below `entry`, the name
 * of the form field that shows them, and undefined means that there are none.
 */
const checkEntry = ({ entry }: { entry: EntryValues }) => {
  const errors = validate(toEntry(entry), CHARACTER_SHEET_FIELD);
  return isEmpty(errors) ? undefined : { entry: errors };
};

/** What a formula gives changes with all that it reads, and is nobody's text. */
const checkIsResult = ({ formula, modFormula }: EntryValues, path: string) =>
  !!(path === 'entry.value' ? formula : path === 'entry.modifier' && modFormula);

/** Changes one value of a character's sheet. */
export function CharacterSheetField({ route: { params } }: ScreenProps<'CHARACTER_SHEET_FIELD'>) {
  const { campaignId, characterId, fieldId } = params;
  const { t } = useTranslation();
  const [found, characterMeta] = useCharacterSheet(campaignId, characterId);
  const [template, templateMeta] = useSheetTemplate(campaignId);
  const meta = useCombinedMeta(characterMeta, templateMeta);
  const mayEditLocked = useCampaignPermissions(campaignId, characterId)[ACTIONS.CHARACTER_FIELDS.EDIT_LOCKED];
  // Empty until there is a template, and then `place` is undefined as well.
  const items = template?.sheetTemplate ?? [];
  const place = items.find(({ id }) => id === fieldId);
  // The last known character and field keep the form and its messages filled when either is
  // removed while the screen is open. `found` and `place` tell whether they are still there.
  const character = useLastSeen(found);
  const item = useLastSeen(place);
  const { defaultValue } = item ?? {};

  const latest = useLatest({ character, sheetTemplate: template });
  // This function stays the same while what it returns moves on, so a formula is evaluated with
  // the sheet as it is at that moment.
  const getContext = useCallback(() => latest.current, [latest]);
  useHeaderTitleOptions(item?.label, t('client:character.sheet.editFieldValue'));

  const editor = useEditor({
    context: 'CharacterSheetField onSave',
    stored: { entry: toEntryValues(character?.sheet?.[fieldId]) },
    rules: checkEntry,
    // With a formula set, a change of `entry.value` alone is only a new result and gives
    // undefined. When `entry.formula` has changed too, the entry is described.
    describe: ({ entry }, changed) =>
      changed.every(path => checkIsResult(entry, path))
        ? undefined
        : describeEdit({ [`sheet.${fieldId}`]: toEntry(entry) }, items).join('\n'),
    isGone: !found || !place,
    save: async ({ entry }) => {
      if (!found || !place) {
        // Names what is missing: the field's label if the character is still there, otherwise the
        // character's name. The entry goes along, so that what was typed is at hand for the
        // message.
        return tellGone(
          (found ? item?.label : character?.name) ?? '',
          { [`sheet.${fieldId}`]: toEntry(entry) },
          item && [item],
        );
      }
      // Stays empty for those who may edit locked fields, so that the refusal below does not apply
      // to them.
      const lockedIds = (!mayEditLocked && template?.lockedIds) || [];
      // The game master has locked it while it was open.
      if (lockedIds.includes(fieldId)) throw new Error(ERROR_CODES.ZUND_NOT_ALLOWED);
      // Taken from the current record, not from what was there when the screen opened, so that
      // other fields changed since then are settled with their new values.
      const { sheet = {}, inventory } = found;
      // The user has seen what the dice of this field gave, and may not write what those of locked ones would.
      const next = settleSheet(
        items,
        { ...sheet, [fieldId]: toEntry(entry) },
        inventory,
        id => id === fieldId || lockedIds.includes(id),
      );
      const patch = getSheetPatch(sheet, next, [fieldId], lockedIds);
      // With nothing to write, the save still counts as done.
      if (!isEmpty(patch)) await fsCampaignsCharacters(campaignId).doc(characterId).update(patch);
      logEvent('SHEET_PROPERTY_SAVED');
      return true;
    },
  });
  const { values, onChange } = editor;
  const follow = useCallback(
    (isDefault: boolean) => {
      const { sheetTemplate, character: owner } = getContext();
      // Computed before `onChange` and not in the function given to it, so that one press rolls
      // once however often that function runs.
      const rolled =
        item && rollDefault(sheetTemplate?.sheetTemplate ?? [], item, owner?.sheet, owner?.inventory);
      // Ticking replaces the whole entry with that of the default. Unticking clears only the flag,
      // and the user goes on from the value that the default gave.
      onChange(({ entry: last }) => ({
        entry: isDefault ? { ...toEntryValues(rolled), default: true } : { ...last, default: false },
      }));
    },
    [onChange, getContext, item],
  );

  // The checkbox is there only for a field whose template has a default. `hasDefault` makes an
  // edit in the form clear the flag, so the box unticks itself as soon as something is typed.
  return (
    <Screen>
      <DataHandlerView data={item && character} meta={meta}>
        <Form {...editor} contentPadding={15} contentContainerStyle={layout.form}>
          <SheetFieldForm
            field="entry"
            item={item ?? {}}
            campaignId={campaignId}
            getContext={getContext}
            hasDefault={!!defaultValue}
            autoFocus
            submit
          />
          {!!defaultValue && <DefaultCheckbox value={!!values.entry.default} onChange={follow} />}
        </Form>
      </DataHandlerView>
    </Screen>
  );
}

const layout = StyleSheet.create({
  form: { gap: 6 },
});
