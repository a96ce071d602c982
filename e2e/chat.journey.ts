/*
 * Takes the chat through whole evenings with several real browsers: voices, dice, macros, edits,
 * pictures, refused messages, drafts in tabs, time offline and clocks that are wrong. A test makes
 * its own accounts and campaign in the shared world, and lets its players in by "join", which
 * signs them in and adds the chat's controls. Those players are also noted in a shared list, from
 * which they are closed after the test. What one browser does is mostly checked on another's page,
 * so that it has gone through the server.
 */
import type { Page } from 'playwright-core';
import { afterEach, expect, inject, test } from 'vitest';
import type { MessagingTools } from '../src/messaging/tools';
import { DESKTOP, startWorld, type User } from './harness';
import { createAccount, signIn } from './harness/account';
import { callAs, createCampaign, createCharacter, withHost, writeMessages } from './harness/campaign';
import { inChat } from './harness/chat';
import { install } from './harness/install';

/**
 * Exists in the app's page and not in this process, so it may be used only inside a function
 * handed to page.evaluate.
 */
declare const zundMessaging: MessagingTools;

const world = await startWorld();

const present: User[] = [];
afterEach(async ({ task }) => {
  // Empties the list and keeps its users in one step, so the next test begins with none.
  const users = present.splice(0);
  // What everybody saw when something did not come.
  if (task.result?.state === 'fail') await Promise.all(users.map(user => user.photograph('failed')));
  // Comes after the photographs, which need open pages.
  await Promise.all(users.map(user => user.close()));
});

/** A player who has opened a campaign's chat. */
const join = async (campaignId: string, name: string, options?: Parameters<typeof world.join>[1]) => {
  // The given options come last and can override onDisk.
  const user = await world.join(name, { onDisk: true, ...options });
  // Noted before the sign-in, so that a user whose sign-in fails is photographed and closed too.
  present.push(user);
  await signIn(user, name);
  const path = `/campaign/${campaignId}`;
  await user.open(path);
  const chat = inChat(user);
  await chat.input.waitFor();
  return { ...user, ...chat, path };
};

/** The whole texts of all messages that hold a pattern, in the order on the page. */
const read = ({ row }: Pick<ReturnType<typeof inChat>, 'row'>, pattern: RegExp) =>
  row(pattern)
    .allInnerTexts()
    .then(texts => texts.map(text => pattern.exec(text)?.[0]));

/** What a script, or a field that takes the focus, could move towards the closed drawer. */
const moveSideways = ({ page }: User) =>
  page.evaluate(() =>
    Array.from(document.querySelectorAll('*')).flatMap(element => {
      // Only what is at least as wide as the window is tried.
      if (element.clientWidth < innerWidth) return [];
      // An element that can't scroll stays at 0 whatever is set. One that moved is reported with
      // the first 200 characters of its markup.
      element.scrollLeft = 100;
      return element.scrollLeft ? [element.outerHTML.slice(0, 200)] : [];
    }),
  );

/** The whole name: a single digit also stands in the time of a message. */
const rolled = (result: string) => ({ name: new RegExp(`^🎲\\s${result}$`) });

test('two people play an evening, one with a phone, the other at a desk', async () => {
  const ids = [await createAccount(world, 'anna'), await createAccount(world, 'ben')] as const;
  const id = await createCampaign(world, 'The Sunken Crown', ...ids);
  // The keys of "players" are account ids; ids[1] is ben's.
  const hero = await createCharacter(world, id, { name: 'Vesper', players: { [ids[1]]: true } });
  const [anna, ben] = await Promise.all([join(id, 'anna'), join(id, 'ben', { viewport: DESKTOP })]);
  await anna.page.getByText('1 other member online').waitFor();
  expect(await moveSideways(anna)).toEqual([]);

  await anna.speakAs('GM');
  await anna.write('Rain runs down the gate.');
  await ben.row('Rain runs').getByText('GM').waitFor();
  await anna.speakAsNew('The Ferryman');
  await anna.write('Who goes there?');
  await ben.row('Who goes').getByText('The Ferryman').waitFor();
  await ben.speakAs('Vesper');
  // Dice with one side make the result certain: 1 + 1 + 3 = 5.
  await ben.write('I listen. //2d1+3//');
  await anna.row('I listen.').getByText('Vesper').waitFor();
  await anna.row('I listen.').getByRole('button', rolled('5')).press('Enter');
  const roll = anna.page.getByRole('dialog', { name: /^🎲\s2d1\+3 → \[1, 1\] \+ 3 → 5$/ });
  // The dialog itself must get the focus, as it was opened from the keyboard.
  await expect.poll(() => roll.evaluate(dialog => dialog === document.activeElement)).toBe(true);
  // It stays with its roll when the chat moves.
  const result = anna.row('I listen.').getByRole('button', { ...rolled('5'), includeHidden: true });
  // Without a box this gives NaN, which is not less than anything, so the poll below goes on.
  const getTop = async () => (await result.boundingBox())?.y ?? NaN;
  // Noted before the next message comes, which has to push the row up by more than 20 pixels.
  const top = await getTop();
  await ben.write('Nobody speaks.');
  await expect.poll(getTop).toBeLessThan(top - 20);
  await expect
    .poll(async () => {
      // The gap runs from the lower edge of the dialog's text to the upper edge of the roll's
      // button. With the text at 460, 20 high, and the button at 500, it is 500 - 460 - 20 = 20,
      // which passes. A missing box gives null, which doesn't.
      const box = await roll.getByText('→').first().boundingBox();
      return box && (await getTop()) - box.y - box.height;
    })
    .toSatisfy(gap => gap > 0 && gap < 30);
  await anna.page.keyboard.press('Escape');
  await roll.waitFor({ state: 'detached' });

  await ben.press('Roll dice');
  await ben.press('d20');
  // The button that opened the layer has the same name; the last one is that which rolls.
  await ben.page.getByRole('button', { name: 'Roll dice' }).last().click();
  // A d20 can give any number, so the pattern takes all digits. Counting starts at 0: this is the
  // second roll in the chat, after the 5.
  await anna.page.getByRole('listitem').getByRole('button', rolled('\\d+')).nth(1).waitFor();
  // Stores the macro through the app's own tools in ben's page. The campaign's id is handed over
  // as an argument, since the function can't see the variables of the test.
  await ben.page.evaluate(
    campaignId =>
      zundMessaging
        .currentUserCampaignCrud(campaignId)
        .update({ macros: { m1: { name: 'Axe', value: '//2d1+5//' } } }),
    id,
  );
  // The macro "Axe" is called in small letters and gives 1 + 1 + 5 = 7.
  await ben.write('I swing #axe#');
  await anna.row('I swing').getByRole('button', rolled('7')).waitFor();

  await ben.speakAs('Me');
  // The angle brackets must come out as text and not be taken for markup.
  await ben.write('Helo <Anna>');
  // The edit begins once the message has been sent.
  await ben.isSent('Helo <Anna>');
  await ben.edit('Helo <Anna>', 'Hello <Anna>');
  await anna.row('Hello <Anna>').getByLabel('Edited').waitFor();
  await ben.choose('Hello <Anna>', 'Delete Message');
  await ben.press('Delete');
  await anna.row('This message was deleted').waitFor();

  const picture = { name: 'map.png', mimeType: 'image/png', buffer: await anna.page.screenshot() };
  // The editor comes a moment after the chat, and is there without a network.
  await anna.page.waitForFunction(() =>
    performance.getEntriesByType('resource').some(({ name }) => name.includes('pictures.worker')),
  );
  // From here the picture is chosen, turned and sent without a network. It has to stand in anna's
  // own chat before she is back, and in ben's after that.
  await anna.goOffline();
  await anna.press('Send a picture');
  // Listening starts before the click, or the event could have passed already.
  const choosing = anna.page.waitForEvent('filechooser');
  await anna.press('CHOOSE A FILE');
  await (await choosing).setFiles(picture);
  await anna.press('Turn');
  await anna.press('SEND');
  await anna.page.getByRole('listitem').getByRole('button', { name: 'Picture', exact: true }).waitFor();
  await anna.goOnline();
  await ben.page.getByRole('listitem').getByRole('button', { name: 'Picture', exact: true }).waitFor();
  await Promise.all([anna.photograph('evening'), ben.photograph('evening')]);
  // The refusal below leaves one in the console.
  expect([anna.errors, ben.errors]).toEqual([[], []]);

  // Makes the server refuse messages until the operations are emptied again.
  world.server.test.operations.sendMessage = {
    refuse: { code: 'permission-denied', message: 'zund/sendMessage/notAllowed' },
  };
  await anna.write('The gate opens.');
  await anna.row('The gate opens.').getByRole('button', { name: 'Error sending message' }).click();
  // Must come before the message is sent again, or that would be refused as well.
  world.server.test.operations = {};
  await anna.page.getByText('Resend Message').click();
  await ben.row('The gate opens.').waitFor();

  await ben.speakAs('Vesper');
  world.server.test.operations.sendMessage = {
    refuse: { code: 'permission-denied', message: 'zund/sendMessage/notAllowed' },
  };
  await ben.write('I follow & roll //d20//');
  const failure = ben.row('I follow').getByRole('button', { name: 'Error sending message' });
  await failure.waitFor();
  // The server would accept messages again, but the failed one was written as Vesper, who is
  // deleted next. It can't be sent in that voice any more, so its text is offered for copying.
  world.server.test.operations = {};
  await callAs(world, ids[0], 'CHARACTER_DELETE', { campaignId: id, characterId: hero });
  await ben.page.getByText('You can no longer speak as Vesper').waitFor();
  await failure.click();
  await ben.page.getByText('Copy the text to send it as yourself').waitFor();
  await ben.photograph('voice-lost');
  await ben.press('Copy Text');
  await ben.page.getByText('Copied to clipboard').waitFor();
  // Command on a Mac, Control elsewhere.
  await ben.input.press('ControlOrMeta+V');
  // What was copied is the text as typed, with its formula and a plain "&".
  await expect.poll(() => ben.input.inputValue()).toBe('I follow & roll //d20//');

  // A new one is told of too, in the open chat or as it opens next, and to nobody twice.
  const give = (name: string) => createCharacter(world, id, { name, players: { [ids[1]]: true } });
  const told = (name: string) => ben.page.getByText(`You can now speak as ${name}.`);
  await give('Mira');
  await told('Mira').waitFor();
  await ben.photograph('given');
  // Away from the chat, so that Rook is given while ben can't see it there.
  await ben.open('/');
  await give('Rook');
  await ben.open(`/campaign/${id}`);
  await told('Rook').waitFor();
  // Opening the chat again tells of Rook once, and doesn't repeat Mira.
  expect([await told('Mira').count(), await told('Rook').count()]).toEqual([0, 1]);
});

test('what was written offline survives a reload and arrives in the order typed', async () => {
  const ids = [await createAccount(world, 'cleo'), await createAccount(world, 'dora')] as const;
  const id = await createCampaign(world, 'Bridge', ...ids);
  const [cleo, dora] = await Promise.all([join(id, 'cleo'), join(id, 'dora')]);
  // The built page comes from the setup that runs before the journeys. Further down the app is
  // opened while offline.
  await install(cleo, world, inject('pageFolder'));

  await cleo.page.getByText('1 other member online').waitFor();
  // Filled in but not sent, which is enough to show dora that someone is typing.
  await cleo.input.fill('Line');
  const typing = dora.page.getByText('is typing', { exact: true });
  await typing.waitFor();
  await cleo.goOffline();
  const written = Array.from({ length: 10 }, (_, i) => `Line ${i}.`);
  for (const text of written) await cleo.write(text);
  await cleo.row('Line 9.').getByLabel('Waiting to be sent').waitFor();
  // Loads the page afresh without a network, so the ten messages can come only from what the
  // device has stored.
  await cleo.open(cleo.path);
  await cleo.row('Line 9.').getByLabel('Waiting to be sent').waitFor();
  await cleo.goOnline();
  await dora.row('Line 9.').waitFor();
  // Comparing the whole list finds a wrong order, a gap and a message that came twice.
  await expect.poll(() => read(dora, /Line \d\./)).toEqual(written);
  await cleo.isSent('Line 9.');
  await typing.waitFor({ state: 'detached' });

  // Written in a page that was closed before it could send. A logout would wait for it only so long.
  await cleo.goOffline();
  await cleo.write('Farewell.');
  await cleo.row('Farewell.').getByLabel('Waiting to be sent').waitFor();
  // Leaves the app before the network returns, so the message has to wait for the next opening to
  // be sent.
  await cleo.page.goto('about:blank');
  await cleo.goOnline();
  await cleo.open(cleo.path);
  await dora.row('Farewell.').waitFor();
});

test('who leaves types no more and still sees their character, and who comes back finds the campaign open', async () => {
  const ids = [await createAccount(world, 'mara'), await createAccount(world, 'jo')] as const;
  const id = await createCampaign(world, 'Ferry', ...ids, await createAccount(world, 'nell'));
  await createCharacter(world, id, { name: 'Oddo', players: { [ids[1]]: true } });
  const [mara, jo] = await Promise.all([join(id, 'mara'), join(id, 'jo'), join(id, 'nell')]);
  // Used as a member and again after leaving, so both times the way through the screens is the
  // same.
  const openSheet = async () => {
    await jo.page.getByRole('button', { name: /^Campaign(?! Settings)/ }).click();
    await jo.page.getByRole('button', { name: /^Oddo/ }).click();
    await jo.page.getByRole('tab', { name: 'LOG' }).click();
  };
  // What the device has of it is all that is left later.
  await openSheet();
  await jo.page.getByText('This character has no changes yet.').waitFor();
  await jo.open('/');
  // On another device, which tells nobody that it has stopped.
  const stamp = { [`campaigns/${id}/membersData/${ids[1]}/lt`]: Date.now() };
  // Written straight into the server's data, past jo's browser.
  await withHost(world, ({ cloud }) => cloud.realtime.update(stamp));
  const typing = mara.page.getByText('is typing', { exact: true });
  await typing.waitFor();

  await callAs(world, ids[1], 'MEMBER_LEAVE', { campaignId: id });
  await typing.waitFor({ state: 'detached' });
  await jo.open(jo.path);
  await jo.page.getByText('Campaign content is read-only').first().waitFor();
  // No longer hers to play, but still hers to read.
  await openSheet();
  // The sheet still opens from the device, but the log, which could be read before, is now
  // refused.
  await jo.page.getByText('Permission denied').waitFor();
  await jo.photograph('left');

  const link = String(await callAs(world, ids[0], 'INVITE_BY_LINK_CREATE', { campaignId: id }));
  await jo.open(new URL(link).pathname);
  const accept = jo.page.getByRole('button', { name: 'ACCEPT INVITE' });
  await accept.waitFor();
  // Watches the page from before the click until the chat is there. A look afterwards would miss a
  // notice that flashed up for a moment.
  await jo.page.evaluate(() => {
    const look = () => {
      // The mark is not taken back, so one glimpse is enough to fail the check below.
      if (/read-only|can not send/.test(document.body.innerText)) document.body.dataset.closed = 'yes';
    };
    new MutationObserver(look).observe(document.body, { childList: true, subtree: true });
  });
  await accept.click();
  await jo.input.waitFor();
  expect(await jo.page.evaluate(() => document.body.dataset.closed)).toBeUndefined();
  await jo.write('Back again.');
  await mara.row('Back again.').waitFor();
});

test('of several tabs each keeps its draft; one sends, and the next one when it closes', async () => {
  const id = await createCampaign(world, 'Harbour', await createAccount(world, 'jack'));
  const jack = await join(id, 'jack');
  // Collects the tabs from which messages go to the server. A set counts a tab once, however many
  // it sends.
  const senders = new Set<Page>();
  jack.context.on('request', request => {
    if (request.method() === 'POST' && request.url().endsWith('/sendMessage'))
      senders.add(request.frame().page());
  });
  // As a tab that was duplicated: it begins with all that the first one remembers.
  const [second] = await Promise.all([
    jack.context.waitForEvent('page'),
    jack.page.evaluate(() => void window.open(window.location.href)),
  ]);
  const tab = inChat({ page: second });
  const drafts = [
    { page: jack.page, input: jack.input, text: 'The tide is out.' },
    { page: second, input: tab.input, text: 'Who has the map?' },
  ];
  // Both are filled before either is reloaded. If the tabs shared one draft, the later text would
  // turn up in both.
  for (const { input, text } of drafts) await input.fill(text);
  for (const { page } of drafts) await page.reload();
  for (const { input, text } of drafts) await expect.poll(() => input.inputValue()).toBe(text);

  // Written in the second tab, though the request may go out from the other one.
  await tab.write('One');
  await tab.isSent('One');
  expect(senders.size).toBe(1);
  // Either, as both were reloaded.
  const [closed, left] = senders.has(second) ? [second, jack.page] : [jack.page, second];
  // Forgets the first sender, so that the last check sees only what was sent after the closing.
  senders.clear();
  await closed.close();
  const inLeft = inChat({ page: left });
  await inLeft.write('Two');
  await inLeft.isSent('Two');
  expect([...senders]).toEqual([left]);
});

test('a thousand missed messages come and leave the reader where they were, and after a sleep the next one comes', async () => {
  const ids = [await createAccount(world, 'finn'), await createAccount(world, 'gwen')] as const;
  const id = await createCampaign(world, 'Tower', ...ids);
  const gwen = await join(id, 'gwen');
  // Who has written has read what was there.
  await gwen.write('Back soon.');
  await gwen.isSent('Back soon.');

  await gwen.goOffline();
  const texts = Array.from({ length: 1000 }, (_, i) => `Missed ${i}.`);
  await writeMessages(world, id, { from: ids[0], to: [...ids], texts });
  await gwen.goOnline();
  // The first of the missed messages has to be in view and not the newest, which takes a press of
  // the button.
  await gwen.row('Missed 0.').waitFor();
  await gwen.press('Go to the newest message');
  await gwen.row('Missed 999.').waitFor();

  // The wait for the next message ends after 30 seconds, so it passes only if the app notices the
  // dead connection sooner than the client would.
  await gwen.sleep();
  await writeMessages(world, id, { from: ids[0], to: [...ids], texts: ['Good morning.'] });
  // Left alone, the cloud client takes 45 seconds to notice that its connection is dead.
  await gwen.row('Good morning.').waitFor({ timeout: 30_000 });
});

test('messages of one moment stand in one order, though a clock is wrong', async () => {
  const ids = [await createAccount(world, 'hugo'), await createAccount(world, 'iris')] as const;
  const id = await createCampaign(world, 'Cellar', ...ids);
  // So high that all rows stand in the page.
  const viewport = { width: 390, height: 2000 };
  const [hugo, iris] = await Promise.all([join(id, 'hugo', { viewport }), join(id, 'iris', { viewport })]);
  // Runs before the page's own scripts, but only from the next load on, which is why the chat is
  // opened again below.
  await hugo.context.addInitScript(() => {
    const Right = Date;
    // Two minutes behind the true time.
    const late = () => Right.now() - 120_000;
    globalThis.Date = class extends Right {
      constructor(...given: []) {
        // Only a date made without arguments is late; new Date(0) stays what it was.
        super(...((given.length ? given : [late()]) as []));
      }
      static override now = late;
    } as DateConstructor;
  });
  await hugo.open(hugo.path);
  // The two of a pair are written at the same moment, and the next pair waits for both.
  for (const text of ['1', '2', '3', '4', '5'])
    await Promise.all([hugo.write(`h${text}`), iris.write(`i${text}`)]);
  await Promise.all([hugo.isSent('h5'), iris.isSent('i5')]);

  const getOrder = (user: typeof hugo) => read(user, /[hi]\d/);
  // Five from each of them.
  await expect.poll(() => getOrder(hugo)).toHaveLength(10);
  // Both pages must agree on one order, whatever it is.
  await expect.poll(() => getOrder(iris)).toEqual(await getOrder(hugo));
  // Within that order, hugo's own messages must stand as he typed them, though his clock is
  // behind.
  expect((await getOrder(hugo)).filter(text => text?.startsWith('h'))).toEqual([
    'h1',
    'h2',
    'h3',
    'h4',
    'h5',
  ]);
});
