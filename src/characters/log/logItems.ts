import {
  CHARACTER_LOG_ITEM_TYPES,
  type CharacterLogItemType,
  HANDLED_CHANGES,
  NOT_HANDLED_CHANGES,
} from '../../core/clientConstants';
import type { CharacterChange, SheetTemplateItem } from '../../core/records';

const { AVATAR, COLOR, INVENTORY, NAME, PLAYERS, SHEET_FIELD } = CHARACTER_LOG_ITEM_TYPES;

const TYPE_BY_FIELD: Readonly<Record<string, CharacterLogItemType>> = {
  avatarUrl: AVATAR,
  players: PLAYERS,
  name: NAME,
  color: COLOR,
};

/** What a row tells of: the element is the name of a field, or the id of a sheet entry or thing. */
export const getLogItemType = (
  element: string,
  { new: now }: Pick<CharacterChange, 'new'>,
): CharacterLogItemType | undefined => {
  if (Object.hasOwn(TYPE_BY_FIELD, element)) return TYPE_BY_FIELD[element];
  const isThing = !!now?.inventory && element in now.inventory && !(now.sheet && element in now.sheet);
  if (isThing) return INVENTORY;
  if (now?.sheet) return SHEET_FIELD;
  return now?.inventory ? INVENTORY : undefined;
};

/** Both sides of a change, by the kind of row. */
export const getLogItemValues = (
  element: string,
  { old, new: now }: Pick<CharacterChange, 'old' | 'new'>,
) => ({
  [SHEET_FIELD]: [old?.sheet?.[element], now?.sheet?.[element]] as const,
  [INVENTORY]: [old?.inventory?.[element], now?.inventory?.[element]] as const,
  [AVATAR]: [old?.avatarUrl, now?.avatarUrl] as const,
  [NAME]: [old?.name, now?.name] as const,
  [PLAYERS]: [Object.keys(old?.players ?? {}), Object.keys(now?.players ?? {})] as const,
  [COLOR]: [old?.color, now?.color] as const,
});

export interface LogItem {
  element: string;
  type: CharacterLogItemType;
}

export interface LoggedChange {
  change: CharacterChange;
  items: LogItem[];
}

/**
 * The changes that a reader sees, with their rows. What is or was hidden of the sheet shows only to those who may see
 * hidden properties; `template` is the one of now.
 */
export const getLoggedChanges = (
  changes: readonly CharacterChange[],
  template: readonly SheetTemplateItem[],
  canViewHidden: boolean,
): LoggedChange[] => {
  const hiddenNow = new Set(template.filter(({ hidden }) => hidden).map(({ id }) => id));
  const isSecret = (element: string, type: CharacterLogItemType, change: CharacterChange) =>
    type === SHEET_FIELD && (hiddenNow.has(element) || !!change.sheetTemplateMap?.[element]?.hidden);

  const getItems = (change: CharacterChange) =>
    (change.changedFields ?? [])
      .filter(element => !NOT_HANDLED_CHANGES.includes(element))
      .flatMap(element => {
        const type = getLogItemType(element, change);
        return type && (canViewHidden || !isSecret(element, type, change)) ? [{ element, type }] : [];
      });
  return changes
    .filter(({ changedFields }) => changedFields?.some(field => HANDLED_CHANGES.includes(field)))
    .map(change => ({ change, items: getItems(change) }))
    .filter(({ items }) => items.length > 0);
};
