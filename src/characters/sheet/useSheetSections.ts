/*
 * Turns the flat list of a template into sections with the rows a user may see, each marked with
 * whether it can be edited. Order alone decides where a field belongs: it joins the last section
 * that came before it. The hook keeps the result until its input changes.
 */
import { useMemo } from 'react';
import { CHARACTER_SHEET_FIELD_TYPES } from '../../core/constants';
import type { SheetTemplateItem } from '../../core/records';

/**
 * `canEditLocked` is enough by itself to edit a row, locked or not, even without `canEdit`.
 */
export interface SheetRights {
  canEdit: boolean;
  canEditLocked: boolean;
  canViewHidden: boolean;
}

export interface SheetRow {
  item: SheetTemplateItem;
  canEdit: boolean;
  /** The only reason why the user can't edit it. */
  isLocked: boolean;
}

export interface SheetGroup {
  section: SheetTemplateItem;
  data: SheetRow[];
}

/** What stands before the first section is for formulas alone. */
export const getSheetSections = (
  items: readonly SheetTemplateItem[],
  collapsed: ReadonlySet<string>,
  { canEdit, canEditLocked, canViewHidden }: SheetRights,
) => {
  const groups: SheetGroup[] = [];
  for (const item of items) {
    // Undefined until the first section has come, which is how earlier fields drop out.
    const group = groups.at(-1);
    // Added even when folded, as its head must remain for unfolding it.
    if (item.type === CHARACTER_SHEET_FIELD_TYPES.SECTION) groups.push({ section: item, data: [] });
    else if (group && !collapsed.has(group.section.id) && (canViewHidden || !item.hidden))
      group.data.push({
        item,
        canEdit: canEditLocked || (canEdit && !item.locked),
        isLocked: canEdit && !canEditLocked && !!item.locked,
      });
  }
  return groups;
};

/**
 * Depends on the single flags, because a caller may pass a new rights object each time.
 */
export const useSheetSections = (
  items: readonly SheetTemplateItem[],
  collapsed: ReadonlySet<string>,
  { canEdit, canEditLocked, canViewHidden }: SheetRights,
) =>
  useMemo(
    () => getSheetSections(items, collapsed, { canEdit, canEditLocked, canViewHidden }),
    [items, collapsed, canEdit, canEditLocked, canViewHidden],
  );
