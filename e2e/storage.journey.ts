/*
 * Runs the app in browsers whose storage fails in three ways: the database cannot be opened, the
 * quota is used up, or file writes take nothing. Each journey makes its own accounts and campaign
 * in the one world they share, and then judges through the chat whether messages still get
 * through. The moment of the break matters: the first has to come before the page loads, the other
 * two once a first message has been sent.
 */
import { expect, test } from 'vitest';
import { startWorld } from './harness';
import { createAccount, signIn } from './harness/account';
import { createCampaign, writeMessages } from './harness/campaign';
import { inChat } from './harness/chat';

/** Of workers. */
declare const FileSystemSyncAccessHandle: { prototype: { write: () => number } };

const world = await startWorld();

test('where the browser stores nothing, the app says so once and works in memory', async () => {
  const ids = [await createAccount(world, 'anna'), await createAccount(world, 'ben')] as const;
  const campaignId = await createCampaign(world, 'Attic', ...ids);
  const anna = await world.join('anna');
  // An init script runs before the page's own scripts at each navigation, so it must be added
  // ahead of the first open, and still holds when the campaign is opened.
  await anna.page.addInitScript(() => {
    IDBFactory.prototype.open = () => {
      throw new DOMException('The quota has been exceeded.', 'QuotaExceededError');
    };
  });
  await anna.open('/');
  await anna.page.getByText('no room to store your chats').waitFor();
  await anna.photograph('told');
  await signIn(anna, 'anna');
  await anna.open(`/campaign/${campaignId}`);
  await writeMessages(world, campaignId, { from: ids[1], to: [...ids], texts: ['Can you read this?'] });
  const { write, row } = inChat(anna);
  await row('Can you read this?').waitFor();
  await write('Yes');
  await row('Yes').waitFor();
  await anna.photograph('chat');
  expect(anna.errors).toEqual([]);
});

test('a disk that fills up under the open app is told of, and what is written still arrives', async () => {
  const ids = [await createAccount(world, 'cleo'), await createAccount(world, 'dora')] as const;
  const campaignId = await createCampaign(world, 'Bridge', ...ids);
  const cleo = await world.join('cleo', { onDisk: true });
  await signIn(cleo, 'cleo');
  await cleo.open(`/campaign/${campaignId}`);
  const { write, row, isSent } = inChat(cleo);
  await write('Before');
  await isSent('Before');
  const browser = await cleo.context.newCDPSession(cleo.page);
  const { origin } = new URL(cleo.page.url());
  // The limit counts per origin, which is why the page has to be at the app's address already.
  await browser.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 1 });
  const told = cleo.page.getByText('no room to store your chats');
  // The files have some room left.
  for (let i = 0; (await told.count()) === 0; i++) await write(`${i} ${'long '.repeat(400)}`);
  await write('After');
  await isSent('After');
  await cleo.photograph('full');
  // The chat opens where it was last read: the newest may stand far below.
  await cleo.page.reload();
  await row('Before').waitFor();
});

test('files that take no more writes, as in a private window after ten minutes of rest, are opened anew and nothing is lost', async () => {
  const ids = [await createAccount(world, 'emil'), await createAccount(world, 'fay')] as const;
  const campaignId = await createCampaign(world, 'Cellar', ...ids);
  const emil = await world.join('emil');
  await signIn(emil, 'emil');
  await emil.open(`/campaign/${campaignId}`);
  const { write, row, isSent } = inChat(emil);
  await write('Before');
  await isSent('Before');
  // The patch lives in the workers that run now. The reload below starts new ones, whose writes
  // work again.
  for (const worker of emil.page.workers()) {
    await worker.evaluate(() => {
      FileSystemSyncAccessHandle.prototype.write = () => 0;
    });
  }
  // Without a network the server cannot have the message, so after the reload it can only come
  // from what the browser kept.
  await emil.goOffline();
  await write('Kept');
  await row('Kept').getByLabel('Waiting to be sent').waitFor();
  await emil.goOnline();
  await emil.page.reload();
  await isSent('Kept');
  await row('Before').waitFor();
  // SQLite itself reports what the app has healed, for each write that was under way.
  expect(emil.errors).not.toEqual([]);
  // The check before this one keeps the loop from passing on an empty list.
  for (const error of emil.errors) expect(error).toContain('Unknown write() failure');
});
