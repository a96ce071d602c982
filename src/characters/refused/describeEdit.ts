import type { InventoryItem, SheetEntry, SheetTemplateItem } from '../../core/records';
import { writeNumber } from '../../i18n/numbers';

const toLines = (name: string, parts: readonly unknown[]) => {
  const text = parts
    .filter(part => part !== undefined && part !== null && part !== '')
    .map(writeNumber)
    .join(', ');
  return text ? [name ? `${name}: ${text}` : text] : [];
};

/**
 * What somebody typed into a sheet or inventory, out of the write that carried it. Results of formulas and removals hold
 * no text of theirs.
 */
export const describeEdit = (data: Readonly<Record<string, unknown>>, items: readonly SheetTemplateItem[]) =>
  Object.entries(data).flatMap(([path, value]) => {
    const [map, id, ...deeper] = path.split('.');
    if (!id || deeper.length > 0 || !value || typeof value !== 'object' || 'type' in value) return [];
    if (map === 'sheet') {
      const { value: typed, formula, modifier, modFormula } = value as SheetEntry;
      const label = items.find(item => item.id === id)?.label ?? '';
      return toLines(label, [formula || typed, modFormula || modifier]);
    }
    if (map !== 'inventory') return [];
    const { name, quantity, value: worth, modifier, description } = value as InventoryItem;
    return toLines(name, [quantity, worth, modifier, description]);
  });
