import { expect, test } from 'vitest';
import { startWorld } from './harness';
import { createAccount, signIn } from './harness/account';
import { createCampaign, writeMessages } from './harness/campaign';
import { inChat } from './harness/chat';

const world = await startWorld();

test('where the browser stores nothing, the app says so once and works in memory', async () => {
  const ids = [await createAccount(world, 'anna'), await createAccount(world, 'ben')] as const;
  const campaignId = await createCampaign(world, 'Attic', ...ids);
  const anna = await world.join('anna');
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
