import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Character, SheetTemplate } from '../../../src/core/records';
import { processAttributes } from '../../../src/messaging/text/substitution';
import { storeDrawings } from '../../drawings';
import type { Data } from '../cloud';
import { openTestPeople } from '../testPeople';

const people = openTestPeople();
afterAll(() => people.close());
const { cloud, clock, run, runJobs, join, files } = people;
// Time passes only for who hears: on a busy machine more of the script would be due.
const start = Date.now();
clock.now = () => start;

/** Lets so many messages of the script come, one each two seconds. */
const hear = async (count: number) => {
  for (let i = 0; i < count; i++) await runJobs(2000);
};
const idOf = (uid: string) => `tutorial-${uid}`;
const get = async (uid: string) => (await cloud.get(`campaigns/${idOf(uid)}`)) as Data & { protected: Data };
const getStep = async (uid: string) => (await get(uid)).protected.tutorial;
/** The last words of each scripted message's key, and who speaks them. */
const getScript = async (uid: string) =>
  (await cloud.query({ from: `campaigns/${idOf(uid)}/messages`, orderBy: [['seq']] }))
    .filter(({ data }) => data.player === 'dedavuv')
    .map(({ data }) => String(data.text).split('.').slice(1).join(' '));
const say = (uid: string, text: string, character?: string) =>
  run(uid, 'sendMessage', {
    campaignId: idOf(uid),
    messageId: `m${Math.random()}`.replace('.', ''),
    message: { text, character },
  });
const press = (uid: string, action: string, of = uid) =>
  run(uid, 'CAMPAIGN_TUTORIAL_STEP', { campaignId: idOf(of), action });

beforeAll(async () => {
  storeDrawings(files);
  await join('ann', 'bea', 'cleo', 'dora');
});

test('who becomes active finds a tavern with a warrior of their own in it', async () => {
  const id = idOf('ann');
  const { characters, ...campaign } = await get('ann');
  expect(campaign).toMatchObject({
    ...{ name: 'Zund Tutorial Campaign', owner: 'dedavuv', membersArray: ['ann'], contact: false },
    protected: { tutorial: 'WELCOME' },
  });
  expect(characters).toMatchObject({
    'tutorial-main': { name: 'Viruva', players: { ann: true } },
    'tutorial-bartender': { name: 'Zacharias', players: {} },
    'tutorial-drunk': { name: 'Rick', players: {} },
  });
  // Pictures of their own: what one user changes later stays with the others.
  expect(files.below(`avatars/characters/${id}`)).toHaveLength(3);

  const template = (await cloud.get(`campaigns/${id}/sheetTemplates/${id}`)) as SheetTemplate;
  const { sheetTemplate = [] } = template;
  const viruva = `campaigns/${id}/characters/tutorial-main`;
  const { sheet, inventory } = (await cloud.get(viruva)) as Character;
  const getValue = (label: string) =>
    sheet?.[sheetTemplate.find(item => item.label === label)?.id ?? '']?.value;
  expect([getValue('Class'), getValue('AC')]).toEqual(['Fighter', '14']);
  expect(Object.values(inventory ?? {}).map(({ name }) => name)).toContain('Copper coins');
  expect(processAttributes('// d20 + :str-mod: // :cha: :dex-mod:', sheetTemplate, sheet)).toBe(
    '// d20 + 1 // 14 2',
  );
  // With a weak warrior the punch would be asked for again and again.
  const set = (ref: string) => () => {
    const item = sheetTemplate.find(item => item.ref === ref || item.label === ref);
    people.write('ann', viruva, { [`sheet.${item?.id}`]: { value: '8' }, _changeUserId: 'ann' });
  };
  expect(set('str')).toThrow();
  expect(set('HP')).not.toThrow();
});

test('the script is played to its end, and the player takes over', async () => {
  const main = 'tutorial-main';
  await runJobs();
  expect(await getScript('ann')).toEqual(['welcome bot1']);
  await hear(1);
  await say('ann', 'Hello?');
  await say('ann', 'Anybody?');
  expect(await getStep('ann')).toBe('AS_CHARACTER_RETRY');
  await say('ann', 'A room, please', main);
  await hear(5);
  expect(await getScript('ann')).toEqual([
    ...['welcome bot1', 'welcome bot2', 'welcome gm', 'asCharacterRetry bot'],
    ...['introBartender bartender', 'introBartender gm'],
  ]);

  await say('ann', 'Because', main);
  expect(await getStep('ann')).toBe('BARTENDER_PERSUASION_RETRY');
  await say('ann', '//d20//', main);
  expect(await getStep('ann')).toBe('CHECK_SHEET');
  await say('ann', 'Hm', main);
  await hear(4);
  expect((await getScript('ann')).slice(6)).toEqual([
    ...['retry bot', expect.stringMatching(/^bartenderPersuasion(Success|Fail) gm$/)],
    ...['checkSheet bartender', 'checkSheet bot'],
  ]);

  await expect(press('ann', 'FINISH')).rejects.toMatchObject({ message: 'zund/notAllowed' });
  await expect(press('bea', 'NEXT', 'ann')).rejects.toMatchObject({ message: 'zund/notAllowed' });
  await Promise.all([press('ann', 'NEXT'), press('ann', 'NEXT')]);
  await say('ann', '//d20+1//', main);
  expect(await getStep('ann')).toBe('END');
  await press('ann', 'NEXT');
  await hear(6);
  expect((await getScript('ann')).slice(10)).toEqual([
    ...['drunkAppears gm1', 'drunkAppears drunk', 'drunkAppears gm2'],
    ...[expect.stringMatching(/^drunkPunch(Success|Fail) gm$/), 'end bot', 'end bartender'],
  ]);

  await press('ann', 'FINISH');
  await press('ann', 'FINISH');
  expect(await get('ann')).toMatchObject({ owner: 'ann', protected: { code: expect.any(String) } });
  expect(await getStep('ann')).toBeUndefined();
  await run('ann', 'CAMPAIGN_UPDATE', { campaignId: idOf('ann'), campaign: { name: 'The Wet Boot' } });
});

test('once deleted it stays so, and says no more', async () => {
  await join('eli');
  await runJobs();
  await run('eli', 'CAMPAIGN_TUTORIAL_DELETE', { campaignId: idOf('eli') });
  await run('eli', 'CAMPAIGN_TUTORIAL_DELETE', { campaignId: idOf('eli') });
  await run('eli', 'CAMPAIGN_TUTORIAL_CREATE');
  await hear(5);
  expect(await get('eli')).toMatchObject({ _deleted: true });
  expect(await getScript('eli')).toHaveLength(1);
  expect(await cloud.get(`users/eli/campaigns/${idOf('eli')}`)).toMatchObject({
    protected: { removedType: 'CAMPAIGN_DELETED' },
  });
  await expect(run('cleo', 'CAMPAIGN_TUTORIAL_DELETE', { campaignId: idOf('ann') })).rejects.toMatchObject({
    message: 'zund/notAllowed',
  });
});

test('it goes with the account, with all that lies in it', async () => {
  await hear(5);
  await run('dora', 'USER_DELETE_ACCOUNT');
  await run('eli', 'USER_DELETE_ACCOUNT');
  await runJobs();
  for (const name of ['dora', 'eli']) {
    expect(await get(name)).toBeUndefined();
    for (const inside of ['messages', 'characters', 'sheetTemplates']) {
      expect(await cloud.query({ from: `campaigns/${idOf(name)}/${inside}` })).toEqual([]);
    }
    expect(files.below(`avatars/characters/${idOf(name)}`)).toEqual([]);
  }
});
