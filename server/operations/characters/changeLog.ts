import isEqual from 'lodash/isEqual';
import omit from 'lodash/omit';
import pick from 'lodash/pick';
import sortBy from 'lodash/sortBy';
import { CHANGES } from '../../../src/core/paths';
import type { Character, SheetTemplateItem } from '../../../src/core/records';
import { type Data, serverTime } from '../cloud';
import { characterPath } from '../paths';
import { newRecord } from '../records';

export type StoredCharacter = Omit<Character, 'key'>;

const INFO = ['name', 'color', 'players', 'avatarUrl'] as const;
const ITEM = ['id', 'label', 'type', 'hidden', 'locked', 'haveModifier'] as const;

const getChanged = (old: object = {}, now: object = {}) => {
  const [before, after] = [old, now] as Data[];
  return Object.keys({ ...before, ...after }).filter(
    name => !isEqual(before?.[name] ?? null, after?.[name] ?? null),
  );
};

/** Whether an entry still follows the template says nothing that a reader of the log could see. */
const withoutMarks = (sheet: StoredCharacter['sheet']) =>
  Object.fromEntries(Object.entries(sheet ?? {}).map(([id, entry]) => [id, entry && omit(entry, 'default')]));

const markItems = (
  { inventory: old = {} }: StoredCharacter,
  { inventory: now = {} }: StoredCharacter,
  ids: string[],
) =>
  Object.fromEntries(
    ids.map(id => {
      if (!now[id]) return [id, { ...old[id], removed: true }];
      return [id, old[id] ? now[id] : { ...now[id], created: true }];
    }),
  );

/** What the log says of a change; nothing when a reader would not see any. */
const describe = (before: StoredCharacter, after: StoredCharacter, items: readonly SheetTemplateItem[]) => {
  const info = getChanged(pick(before, INFO), pick(after, INFO));
  const [oldSheet, newSheet] = [withoutMarks(before.sheet), withoutMarks(after.sheet)];
  const places = new Map(items.map((item, i) => [item.id, i]));
  const entries = sortBy(getChanged(oldSheet, newSheet), id => places.get(id));
  const things = getChanged(before.inventory, after.inventory);
  if (!info.length && !entries.length && !things.length) return undefined;
  return {
    changedFields: [
      ...info,
      ...(entries.length ? ['sheet', ...entries] : []),
      ...(things.length ? ['inventory', ...things] : []),
    ],
    old: {
      ...pick(before, info),
      ...(entries.length && { sheet: pick(oldSheet, entries) }),
      ...(things.length && { inventory: pick(before.inventory, things) }),
    },
    new: {
      ...pick(after, info),
      ...(entries.length && { sheet: pick(newSheet, entries) }),
      ...(things.length && { inventory: markItems(before, after, things) }),
      _savedAt: serverTime,
    },
    sheetTemplateMap: Object.fromEntries(
      items.filter(({ id }) => entries.includes(id)).map(item => [item.id, pick(item, ITEM)]),
    ),
  };
};

interface Change {
  campaignId: string;
  characterId: string;
  before: StoredCharacter;
  after: StoredCharacter;
  /** Of the sheet template as it is after the change. */
  items?: readonly SheetTemplateItem[];
  /** Absent where a sheet follows its template. */
  userId?: string;
}

/** One record for each change, in its commit. */
export const logChange = (
  { id }: { id: () => string },
  transaction: { set: (path: string, data: Data) => void },
  { campaignId, characterId, before, after, items = [], userId }: Change,
) => {
  const record = describe(before, after, items);
  if (!record) return;
  transaction.set(
    `${characterPath(campaignId, characterId)}/${CHANGES}/${id()}`,
    newRecord({ ...record, createdAt: serverTime, ...(userId && { userId }) }),
  );
};
