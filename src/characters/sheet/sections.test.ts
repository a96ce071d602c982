/*
 * Checks which sections and rows `getSheetSections` gives for different rights and folded
 * sections. The cases share one template, and the result is written as short texts so that each
 * expectation fits on a line.
 */
import { expect, test } from 'vitest';
import type { SheetTemplateItem } from '../../core/records';
import { getSheetSections } from './useSheetSections';

/**
 * `level` has no section above it and so is missing from the expected results. The section
 * `general` is hidden but still expected for the viewer, since the flag is tested on fields only.
 */
const ITEMS: SheetTemplateItem[] = [
  { id: 'level', type: 'number', label: 'Level' },
  { id: 'general', type: 'section', label: 'General', hidden: true },
  { id: 'name', type: 'text', label: 'Name' },
  { id: 'xp', type: 'number', label: 'XP', locked: true },
  { id: 'curse', type: 'text', label: 'Curse', hidden: true },
  { id: 'skills', type: 'section', label: 'Skills' },
  { id: 'stealth', type: 'number', label: 'Stealth' },
];
const OWNER = { canEdit: true, canEditLocked: true, canViewHidden: true };
const PLAYER = { ...OWNER, canEditLocked: false };
/**
 * Sees `xp` without the locked mark: the lock is not what keeps a viewer from editing.
 */
const VIEWER = { canEdit: false, canEditLocked: false, canViewHidden: false };

test.each([
  ['game master', OWNER, [], { general: ['name!', 'xp!', 'curse!'], skills: ['stealth!'] }],
  ['player', PLAYER, [], { general: ['name!', 'xp (locked)', 'curse!'], skills: ['stealth!'] }],
  ['viewer', VIEWER, [], { general: ['name', 'xp'], skills: ['stealth'] }],
  ['who has folded a section', PLAYER, ['general'], { general: [], skills: ['stealth!'] }],
])('the sheet of a %s, with what can be edited', (_, rights, collapsed, expected) => {
  const groups = getSheetSections(ITEMS, new Set<string>(collapsed), rights);
  // An exclamation mark stands for a row that can be edited, "(locked)" for one that only its lock
  // holds back.
  const shown = groups.map(({ section, data }) => [
    section.id,
    data.map(({ item, canEdit, isLocked }) => item.id + (canEdit ? '!' : isLocked ? ' (locked)' : '')),
  ]);
  expect(Object.fromEntries(shown)).toEqual(expected);
});
