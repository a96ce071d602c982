import { translate } from '../../../src/i18n/server';
import { applyDefaults } from '../../../src/messaging/sheets/changes';
import { getDnD5eTemplate } from '../../../src/messaging/sheets/exampleTemplate';
import { recalculateSheet } from '../../../src/messaging/sheets/recalculation';
import type { Sheet, SheetTemplateItem } from '../../../src/messaging/sheets/records';
import { CHARACTERS, type TutorialCharacter } from '../../../src/messaging/tutorial/characters';
import { templateFields } from '../characters/template';
import type { Call, Data, Transaction } from '../cloud';
import { characterPath, templatePath } from '../paths';
import { characterPictures, copyPicture } from '../pictures/files';
import { newRecord } from '../records';

const PEOPLE: readonly TutorialCharacter[] = Object.values(CHARACTERS);

/** The script's names for the template's references, where they differ. */
const REFERENCES: Readonly<Record<string, string>> = { car: 'cha' };

const taught = new Map(
  Object.entries(CHARACTERS.MAIN.sheet).map(([name, value]) => [REFERENCES[name] ?? name, value]),
);

/**
 * The example sheet, beginning with what the script teaches, which the player cannot change: with a strength below 10 no
 * punch would be understood.
 */
const getTemplate = (locale: string | undefined): SheetTemplateItem[] => {
  const items = getDnD5eTemplate(translate(locale, 'shared:sheetTemplate.exampleSheetDnd5e'));
  const isTaught = ({ ref = '' }: SheetTemplateItem) => taught.has(ref);
  // With the title of their section above them.
  const attributes = items.splice(items.findIndex(isTaught) - 1, taught.size + 1);
  return [...attributes, ...items].map(item => (isTaught(item) ? { ...item, locked: true } : item));
};

const getSheet = (items: readonly SheetTemplateItem[], { sheet }: TutorialCharacter): Sheet => {
  const own = items.flatMap(({ id, ref, defaultValue }) => {
    const value = sheet && taught.get(ref ?? '');
    return value ? [[id, { value, modFormula: defaultValue?.modFormula }] as const] : [];
  });
  return recalculateSheet(items, applyDefaults(items, Object.fromEntries(own)));
};

/** Copies of their own: who goes on with the campaign may change them. */
export const copyPortraits = async (call: Call, campaignId: string) => {
  const portraits = PEOPLE.map(async ({ key, picture }) => [
    key,
    await copyPicture(call, picture, characterPictures(campaignId)),
  ]);
  return Object.fromEntries(await Promise.all(portraits)) as Record<string, string | null>;
};

/** Brings in the tavern's people with their sheets, and gives what the campaign says of them. */
export const writePeople = (
  transaction: Transaction,
  {
    campaignId,
    userId,
    locale,
    portraits,
  }: {
    campaignId: string;
    userId: string;
    locale: string | undefined;
    portraits: Record<string, string | null>;
  },
) => {
  const items = getTemplate(locale);
  transaction.set(templatePath(campaignId), newRecord(templateFields(items)));
  const entries = PEOPLE.map(person => {
    const { key, name, color, player } = person;
    const summary: Data = {
      ...{ name, color, avatarUrl: portraits[key] ?? null },
      players: player ? { [userId]: true } : {},
    };
    transaction.set(
      characterPath(campaignId, key),
      newRecord({ ...summary, sheet: getSheet(items, person), inventory: {}, inventoryOrder: [] }),
    );
    return [key, summary];
  });
  return Object.fromEntries(entries) as Data;
};
