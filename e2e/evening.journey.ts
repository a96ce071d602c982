import { afterEach, expect, test } from 'vitest';
import { DESKTOP, startWorld, type User } from './harness';
import { createAccount, signIn } from './harness/account';
import { inChat } from './harness/chat';
import { getField } from './harness/field';

const world = await startWorld();

const people: User[] = [];
afterEach(async ({ task }) => {
  // What everybody saw when something did not come.
  if (task.result?.state === 'fail') await Promise.all(people.map(user => user.photograph('failed')));
});

const NAME = 'The Lantern Road';

const arrive = async (name: string, options: Parameters<typeof world.join>[1] = {}) => {
  await createAccount(world, name);
  const user = await world.join(name, { onDisk: true, ...options });
  people.push(user);
  await signIn(user, name);
  const { page } = user;
  const button = (label: string | RegExp) => page.getByRole('button', { name: label, exact: true }).last();
  return {
    ...user,
    ...inChat(user),
    button,
    press: (label: string | RegExp) => button(label).click(),
    fill: (label: string, text: string) => getField(page, label).fill(text),
    sees: (text: string | RegExp) => page.getByText(text).last().waitFor(),
    /** The campaign's side, which a phone slides in. */
    panel: page.getByRole('complementary'),
  };
};
type Person = Awaited<ReturnType<typeof arrive>>;

const [mara, finn, theo, lena, nils] = await Promise.all([
  arrive('mara', { viewport: DESKTOP }),
  arrive('finn', { viewport: DESKTOP, colorScheme: 'dark' }),
  arrive('theo', { isMobile: true, hasTouch: true, colorScheme: 'dark' }),
  arrive('lena'),
  arrive('nils'),
]);
let link = '';

const joinByLink = async ({ open, press, input, sees }: Person) => {
  await open(new URL(link).pathname);
  await press('ACCEPT INVITE');
  // The invitation leads into the campaign.
  await input.waitFor();
  await sees('YOU JOINED');
};

test('a campaign is listed, and four people find their way into it', async () => {
  await mara.press('START A CAMPAIGN');
  await mara.fill('Name', NAME);
  await mara.fill('Description', 'Six lanterns burn along the old road. Tonight the fifth goes out.');
  await mara.press('SAVE');
  await mara.press(new RegExp(NAME));
  await mara.press('SHEET TEMPLATE');
  await mara.press('USE D&D5e STARTER SHEET');
  await mara.press('Save');
  await mara.press('LIST CAMPAIGN');
  await mara.fill('Description', 'Somebody must walk to the fifth lantern.');
  const language = mara.page.getByRole('combobox', { name: 'Language' });
  await mara.page.locator('[role=presentation]').filter({ has: language }).click();
  await mara.page.getByRole('option', { name: 'English' }).click();
  await mara.press('LIST CAMPAIGN');
  await mara.press('I agree');

  await mara.sees('Your campaign is listed');
  await finn.press('DISCOVER CAMPAIGNS');
  await finn.press(new RegExp(NAME));
  await finn.page.getByRole('textbox', { name: /send a message to the GM/ }).fill('A quiet ranger?');
  await finn.press('SEND');
  await mara.press(/^REVIEW REQUESTS/);
  await mara.press('Accept: finn');
  await mara.sees('No requests to join');
  await mara.press('Close');
  await finn.press('OK');
  await finn.page.getByRole('button', { name: new RegExp(`${NAME}.*ADDED`) }).click();

  await mara.page.getByRole('tab', { name: 'MEMBERS (2)' }).click();
  await mara.press('INVITE');
  await mara.press('GENERATE A LINK');
  link = (await mara.page.getByText(/inviteByLink/).textContent()) ?? '';
  await mara.press('Close');
  await Promise.all([theo, lena, nils].map(joinByLink));
  await mara.page.getByRole('tab', { name: 'MEMBERS (5)' }).waitFor();
});

test('they play: voices, rolls, a macro, a picture, and one whose network comes and goes', async () => {
  await mara.page.getByRole('tab', { name: /^CHARACTERS/ }).click();
  for (const [name, player] of [
    ['Briar', 'finn'],
    ['Wick', 'theo'],
    ['Elowen', 'nils'],
    ['Sedge', 'lena'],
  ] as const) {
    await mara.press('CREATE');
    await mara.fill('Name', name);
    await mara.page.getByRole('checkbox', { name: player }).click();
    await mara.press('SAVE');
    await mara.button(new RegExp(`^${name}`)).waitFor();
  }
  await mara.press('MACROS');
  await mara.press(/^New: PUBLIC/);
  await mara.fill('Name', 'Storm');
  await mara.page.getByText('Expression/Formula').last().click();
  await mara.fill('Formula', 'The storm hits for //2d1+:str://');
  await mara.press('CONFIRM');
  await mara.press('SAVE');
  await mara.sees('#storm#');
  await mara.page.keyboard.press('Escape');

  await mara.speakAs('GM');
  await mara.write('Rain hisses on the fifth lantern.');
  await nils.row('Rain hisses').getByText('GM').waitFor();
  await nils.goOffline();
  await nils.speakAs('Elowen');
  await nils.write('I walk ahead, without a light.');
  await nils.row('I walk ahead').getByLabel('Waiting to be sent').waitFor();

  await theo.speakAs('Wick');
  // On a phone the Enter key begins a new line.
  await theo.input.fill('I raise my lamp. //3d1//');
  await theo.press('Send');
  await mara.speakAsNew('The Ferryman');
  await mara.write('Who carries fire on my road?');
  await finn.speakAs('Briar');
  await finn.write('#storm#');
  // From the sheet that the template has given her: two dice of one side, and a strength of ten.
  await lena
    .row('The storm hits for')
    .getByRole('button', { name: /^🎲\s12$/ })
    .waitFor();
  await lena.row('The storm hits for').getByText('Briar').waitFor();
  await lena.write('Sory, I am late.');
  await lena.isSent('Sory, I am late.');
  await lena.edit('Sory, I am late.', 'Sorry, I am late.');

  await mara.press('Send a picture');
  const choosing = mara.page.waitForEvent('filechooser');
  await mara.press('CHOOSE A FILE');
  const buffer = await mara.page.screenshot();
  await (await choosing).setFiles({ name: 'map.png', mimeType: 'image/png', buffer });
  await mara.press('SEND');
  await theo.page.getByRole('listitem').getByRole('button', { name: 'Picture', exact: true }).waitFor();

  await nils.goOnline();
  const said = [
    'Rain hisses',
    'I raise my lamp',
    'Who carries',
    'The storm hits',
    'Sorry, I am late',
    'I walk',
  ];
  for (const user of [mara, finn, theo, lena, nils]) for (const text of said) await user.row(text).waitFor();
  await Promise.all(people.map(user => user.photograph('play')));
});

test('a quarrel, a farewell, a return and a deleted account leave the others playing', async () => {
  await theo.speakAs('Me');
  await theo.input.fill('Finn, you play like a wet sock.');
  await theo.press('Send');
  await finn.choose('wet sock', 'Report Message');
  await finn.press('CONTINUE');
  await finn.page.getByRole('checkbox', { name: 'Text' }).click();
  await finn.press('CONTINUE');
  await finn.page.getByRole('radio', { name: /^Harassment/ }).click();
  await finn.press('CONTINUE');
  await finn.page.getByRole('radio', { name: /mocking/ }).click();
  await finn.press('CONTINUE');
  await finn.press('SEND REPORT');
  await finn.sees('Report sent! Thanks for your report!');
  await finn.choose('wet sock', 'View User Profile');
  await finn.press('BLOCK');
  await finn.press('Block');
  await finn.sees('BLOCKED');
  await finn.press('Close');
  await finn.page.getByText('User Profile').waitFor({ state: 'detached' });

  await lena.press(/^Campaign(?! Settings)/);
  await lena.panel.getByRole('button', { name: 'SETTINGS' }).click();
  await lena.press('Leave this campaign');
  await lena.sees('You will be removed from all characters you control.');
  await lena.photograph('leave');
  await lena.press('Leave');
  await lena.sees('Campaign content is read-only');
  await joinByLink(lena);

  await nils.press(/^Menu/);
  await nils.press('SETTINGS');
  await nils.press('Edit Profile');
  await nils.press('DELETE ACCOUNT');
  await nils.press('I WANT TO DELETE MY ACCOUNT');
  await nils.press('Delete');
  await nils.sees('Account Deleted');
  await mara.sees(/nils LEFT/i);

  // Who has blocked somebody still plays with them.
  await theo.input.fill('Sorry, Finn. That was the ale.');
  await theo.press('Send');
  await finn.row('That was the ale').waitFor();
  await mara.speakAs('GM');
  await mara.write('The lantern burns again.');
  for (const user of [finn, theo, lena]) await user.row('burns again').waitFor();
  await Promise.all([mara, finn, theo, lena].map(user => user.photograph('end')));
  // Where the account was deleted, the browser notes that the sign-in service knows it no more.
  expect(nils.errors.filter(error => !/status of 400/.test(error))).toEqual([]);
  expect([mara, finn, theo, lena].flatMap(({ errors }) => errors)).toEqual([]);
});
