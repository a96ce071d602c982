/*
 * Prepares a campaign with members for tests of characters, on top of what openTestPeople gives.
 * Campaign and membership are made by the real operations, so rights work as they do for users.
 * The helpers are bound to that one campaign and either run an operation or read the store
 * directly.
 */
import type { SheetTemplateItem } from '../../../src/core/records';
import type { Data } from '../cloud';
import { openTestPeople } from '../testPeople';

/**
 * What is in more wins, even over the type and the label.
 */
export const number = (id: string, more: Partial<SheetTemplateItem> = {}): SheetTemplateItem => ({
  ...{ id, type: 'number', label: id },
  ...more,
});

/** The campaign of "gm", which "anna" and "ben" have joined and "eve" has not, with characters and their sheets. */
export const openTestCharacters = async () => {
  const people = openTestPeople();
  const { cloud, run, join } = people;
  await join('gm', 'anna', 'ben', 'eve');
  const made = await run('gm', 'CAMPAIGN_CREATE', { campaign: { name: 'Attic' } });
  const { campaignId } = made as { campaignId: string };
  await run('gm', 'MEMBERS_ADD', { campaignId, membersIds: ['anna', 'ben'] });

  const pathOf = (id: string) => `campaigns/${campaignId}/characters/${id}`;
  return {
    ...people,
    campaignId,
    pathOf,
    getCharacter: async (id: string) => (await cloud.get(pathOf(id))) as Data,
    // Oldest first.
    getLog: async (id: string) =>
      (await cloud.query({ from: `${pathOf(id)}/changes`, orderBy: [['createdAt']] })).map(
        ({ data }) => data,
      ),
    // Takes plain objects, so that tests can send items that are not valid.
    setTemplate: (sheetTemplate: object[], uid = 'gm') =>
      run(uid, 'SHEET_TEMPLATE_UPDATE', { campaignId, sheetTemplate }),
    /** Gives the id. */
    create: async (character: object = {}) => {
      // The operation gives no id back, so the new one is found by comparing the list before and
      // after. Calls must therefore run one after another.
      const list = () => cloud.query({ from: `campaigns/${campaignId}/characters` });
      const known = new Set((await list()).map(({ id }) => id));
      // eve is named as a player although she has not joined, so she should be missing from the
      // record.
      const given = { name: 'Mira', color: 2, players: { anna: true, eve: true }, ...character };
      await run('gm', 'CHARACTER_CREATE', { campaignId, character: given });
      return (await list()).find(({ id }) => !known.has(id))?.id ?? '';
    },
  };
};
