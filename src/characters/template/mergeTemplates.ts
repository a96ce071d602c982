import isEqual from 'lodash/isEqual';
import type { SheetTemplateItem } from '../../core/records';

type Items = readonly SheetTemplateItem[];

const toMap = (items: Items) => new Map(items.map(item => [item.id, item]));

/** Each field as the one side that changed it left it; where both did, mine. */
const mergeItem = (
  base: SheetTemplateItem | undefined,
  mine: SheetTemplateItem,
  theirs: SheetTemplateItem,
) => {
  if (!base || isEqual(base, theirs)) return mine;
  const [before, own, other] = [base, mine, theirs] as unknown as Record<string, unknown>[];
  const names = Object.keys({ ...own, ...other });
  const merged = names.map(name => [
    name,
    isEqual(own?.[name], before?.[name]) ? other?.[name] : own?.[name],
  ]);
  return Object.fromEntries(
    merged.filter(([, value]) => value !== undefined),
  ) as unknown as SheetTemplateItem;
};

/** What one side removed is gone, unless the other has changed it since: that must not be lost unseen. */
const pickItem = (
  base: SheetTemplateItem | undefined,
  mine: SheetTemplateItem | undefined,
  theirs: SheetTemplateItem | undefined,
) => {
  if (mine && theirs) return mergeItem(base, mine, theirs);
  if (mine) return isEqual(base, mine) ? undefined : mine;
  return base ? undefined : theirs;
};

const isReordered = (items: Items, base: Items) => {
  const [held, known] = [toMap(items), toMap(base)];
  const order = items.filter(({ id }) => known.has(id)).map(({ id }) => id);
  return !isEqual(
    order,
    base.filter(({ id }) => held.has(id)).map(({ id }) => id),
  );
};

/**
 * Joins two lists that both came from `base`, item by item. The order is mine when I have changed it, else theirs; items
 * that only the other side has stand behind the one that they followed there.
 */
export const mergeTemplates = (base: Items, mine: Items, theirs: Items): SheetTemplateItem[] => {
  const [known, own, other] = [toMap(base), toMap(mine), toMap(theirs)];
  const merged = new Map<string, SheetTemplateItem>();
  for (const { id } of [...mine, ...theirs]) {
    const item = pickItem(known.get(id), own.get(id), other.get(id));
    if (item) merged.set(id, item);
  }
  const getOrder = (items: Items) => items.flatMap(({ id }) => (merged.has(id) ? [id] : []));
  const [lead, rest] = isReordered(mine, base) ? [mine, theirs] : [theirs, mine];
  const order = getOrder(lead);
  getOrder(rest).forEach((id, i, followed) => {
    if (order.includes(id)) return;
    const previous = followed[i - 1];
    const isFirst = rest[0]?.id === id;
    order.splice(previous ? order.indexOf(previous) + 1 : isFirst ? 0 : order.length, 0, id);
  });
  return order.flatMap(id => merged.get(id) ?? []);
};
