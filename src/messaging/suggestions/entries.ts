/*
 * Turns the records that a message may refer to into one map of suggestions, looked up by command.
 * `getSuggestionsMap` gathers the entries in groups, leaving out a group whose marker the options
 * hide. The builders share no state: each takes the translator and its own part of the records,
 * and makes entries whose command is also their key.
 */
import { SUGGESTION_TYPES } from '../../core/clientConstants';
import { CHARACTER_SHEET_FIELD_TYPES } from '../../core/constants';
import type { Translate } from '../../i18n';
import type { Inventory, Sheet, SheetTemplateItem } from '../sheets/records';
import { ATTRIBUTE_CHAR, FUNCTION_CHAR, MACRO_CHAR, SLASHES_CHAR } from '../text/markers';
import { kebabCase } from '../text/words';
import { getDiceFunctionsSuggestions } from './functions';
import type { SuggestionEntry, SuggestionsMap, SuggestionsOptions } from './types';

/**
 * The keys of this record go unused; a macro's command comes from its name.
 */
type Macros = Record<string, { name?: string; value?: string }> | null;

/** The records that a text may refer to; each may be missing. */
export interface SuggestionSources {
  campaign?: { macros?: Macros } | null;
  sheetTemplate?: { sheetTemplate?: readonly SheetTemplateItem[] | null } | null;
  /** Whose sheet counts. */
  character?: { sheet?: Sheet | null; inventory?: Inventory | null } | null;
  userCampaign?: { macros?: Macros } | null;
  options?: SuggestionsOptions;
}

const { ATTRIBUTE, INVENTORY, MACRO, OTHER } = SUGGESTION_TYPES;

const getSheetEntries = (
  t: Translate,
  items: readonly SheetTemplateItem[],
  sheet?: Sheet | null,
): SuggestionEntry[] => {
  const common = { type: ATTRIBUTE, typeLabel: t('client:rolls.suggestionTypes.attribute') };
  return items.flatMap(({ id, type, label, ref, haveModifier, hidden }) => {
    // A field without a label is left out even when it has a `ref`.
    if (type === CHARACTER_SHEET_FIELD_TYPES.SECTION || !label) return [];
    // `Object.hasOwn` keeps an id such as `constructor` from finding what plain objects inherit.
    const entry = sheet && Object.hasOwn(sheet, id) ? sheet[id] : undefined;
    // The `ref` goes first, so a command stays the same when its label is renamed or translated.
    const name = ref || kebabCase(label);
    // A missing or null value becomes an empty text, while 0 stays 0. Without a sheet the fields
    // are still offered, with nothing in them.
    const make = (command: string, field: string, value: SuggestionEntry['value'], order: number) => ({
      ...common,
      key: command,
      command,
      label,
      hidden,
      field,
      value: value ?? '',
      order,
    });
    const value = make(`:${name}:`, t('client:sheetTemplate.edit.value'), entry?.value, 1);
    if (!haveModifier) return [value];
    // A field with the `ref` `str` gives `:str:` and `:str-mod:`, in that order.
    return [value, make(`:${name}-mod:`, t('client:sheetTemplate.edit.modifier'), entry?.modifier, 2)];
  });
};

const getInventoryEntries = (t: Translate, inventory: Inventory): SuggestionEntry[] => {
  const common = { type: INVENTORY, typeLabel: t('client:rolls.suggestionTypes.inventory') };
  return Object.values(inventory).flatMap(({ name, value, modifier, quantity }) =>
    (
      [
        ['val', 'client:characterInventory.value', value],
        ['mod', 'client:characterInventory.modifier', modifier],
        ['qty', 'client:characterInventory.quantity', quantity],
      ] as const
    ).map(([form, field, stored], place) => {
      // Built from the name alone, so two items of the same name share their commands, and the
      // later one remains in the map.
      const command = `:inv-${kebabCase(name)}-${form}:`;
      return {
        ...common,
        key: command,
        command,
        label: name,
        field: t(field),
        value: stored,
        order: place + 1,
      };
    }),
  );
};

/**
 * `field` is the translated word that tells public macros from private ones, whose commands may be
 * equal.
 */
const getMacroEntries = (t: Translate, macros: Macros | undefined, field: string): SuggestionEntry[] =>
  Object.values(macros ?? {}).map(({ name = '', value }) => {
    const command = MACRO_CHAR + kebabCase(name) + MACRO_CHAR;
    const typeLabel = t('client:rolls.suggestionTypes.macro');
    return { key: command, command, label: name, value, field, type: MACRO, typeLabel };
  });

const getSlashesEntry = (t: Translate): SuggestionEntry => ({
  key: SLASHES_CHAR,
  command: SLASHES_CHAR,
  label: SLASHES_CHAR,
  value: `${SLASHES_CHAR} ${t('client:rolls.diceFormula')} ${SLASHES_CHAR}`,
  type: OTHER,
  typeLabel: t('client:rolls.suggestionTypes.other'),
});

/**
 * Everything that may be offered, by its key. The keys are the very commands that are replaced when a message is sent;
 * of two with the same key the later counts, so that a user's own macro hides a public one.
 */
export const getSuggestionsMap = (
  t: Translate,
  { campaign, sheetTemplate, character, userCampaign, options }: SuggestionSources,
): SuggestionsMap => {
  const items = sheetTemplate?.sheetTemplate;
  const entries = [
    !options?.[SLASHES_CHAR]?.hidden && [getSlashesEntry(t)],
    !options?.[FUNCTION_CHAR]?.hidden && getDiceFunctionsSuggestions(t),
    !options?.[ATTRIBUTE_CHAR]?.hidden && [
      ...getSheetEntries(t, items ?? [], character?.sheet),
      ...getInventoryEntries(t, character?.inventory ?? {}),
    ],
    !options?.[MACRO_CHAR]?.hidden && [
      ...getMacroEntries(t, campaign?.macros, t('client:rolls.suggestionFields.public')),
      ...getMacroEntries(t, userCampaign?.macros, t('client:rolls.suggestionFields.private')),
    ],
  ];
  // Hidden groups arrive as `false` and count as empty. A `Map` keeps the position of a key that
  // is set again, so a private macro stands where the public one that it replaces stood.
  return new Map(entries.flatMap(group => group || []).map(entry => [entry.key, entry]));
};
