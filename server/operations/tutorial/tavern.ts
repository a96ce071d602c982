import { generateShortId } from '../../../src/core/ids';
import type { InventoryItem } from '../../../src/core/records';
import type { TextName } from '../../../src/i18n/keys';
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

type Say = (name: TextName<'shared:tutorial.viruva'>) => string;

/** The rest of her, for the player to look at and to copy from. */
const describeHer = (say: Say): Readonly<Record<string, string>> => ({
  Class: say('class'),
  Race: say('race'),
  Background: say('background'),
  Alignment: say('alignment'),
  Description: say('description'),
  XP: '0',
  AC: '14',
  Speed: '30',
  'HP Max': '9',
  HP: '9',
});
const getBelongings = (say: Say): readonly InventoryItem[] => [
  { name: say('sword'), value: 'd8', quantity: 1 },
  { name: say('boots'), quantity: 1 },
  { name: say('coins'), quantity: 2 },
];

/** The example's labels before they are translated. */
const LABELS = getDnD5eTemplate('').map(({ label }) => label);

/** By the ids of the example sheet's items, which are new for each tutorial. */
const getDetails = (items: readonly SheetTemplateItem[], say: Say): Sheet => {
  const details = describeHer(say);
  return Object.fromEntries(
    items.flatMap(({ id }, place) => {
      const value = details[LABELS[place] ?? ''];
      return value ? [[id, { value }]] : [];
    }),
  );
};

/**
 * The example sheet, beginning with what the script teaches, which the player cannot change: with a strength below 10 no
 * punch would be understood.
 */
const getTemplate = (locale: string | undefined, say: Say) => {
  const items = getDnD5eTemplate(translate(locale, 'shared:sheetTemplate.exampleSheetDnd5e'));
  const details = getDetails(items, say);
  const isTaught = ({ ref = '' }: SheetTemplateItem) => taught.has(ref);
  // With the title of their section above them.
  const attributes = items.splice(items.findIndex(isTaught) - 1, taught.size + 1);
  const sorted = [...attributes, ...items].map(item => (isTaught(item) ? { ...item, locked: true } : item));
  return { items: sorted, details };
};

const getSheet = (
  items: readonly SheetTemplateItem[],
  { sheet }: TutorialCharacter,
  details: Sheet,
): Sheet => {
  const own = items.flatMap(({ id, ref, defaultValue }) => {
    const value = sheet && taught.get(ref ?? '');
    return value ? [[id, { value, modFormula: defaultValue?.modFormula }] as const] : [];
  });
  return recalculateSheet(items, applyDefaults(items, { ...details, ...Object.fromEntries(own) }));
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
  const say: Say = name => translate(locale, `shared:tutorial.viruva.${name}`);
  const { items, details } = getTemplate(locale, say);
  const belongings = getBelongings(say).map(thing => [generateShortId(), thing] as const);
  transaction.set(templatePath(campaignId), newRecord(templateFields(items)));
  const entries = PEOPLE.map(person => {
    const { key, name, color, player } = person;
    const summary: Data = {
      name,
      color,
      avatarUrl: portraits[key] ?? null,
      players: player ? { [userId]: true } : {},
    };
    transaction.set(
      characterPath(campaignId, key),
      newRecord({
        ...summary,
        sheet: getSheet(items, person, player ? details : {}),
        inventory: player ? Object.fromEntries(belongings) : {},
        inventoryOrder: player ? belongings.map(([id]) => id) : [],
      }),
    );
    return [key, summary];
  });
  return Object.fromEntries(entries) as Data;
};
