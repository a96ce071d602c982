import { afterAll, expect, test, vi } from 'vitest';
import { MACRO_TYPES } from '../../core/clientConstants';
import { setUserId } from '../../core/store';
import { deviceDb, fsMessages, syncDb } from '../../data/app';
import { sendMessageText } from '../../messaging/queue/sending';
import { saveMacro } from './saveMacro';

vi.mock('../../core/callables', () => ({ callableCampaignMacro: async () => undefined }));

afterAll(async () => {
  await Promise.all([deviceDb.reset(), syncDb.reset()]);
  setUserId(null);
});

test('a public macro can be used as soon as it is saved, and no more once it is deleted', async () => {
  setUserId('me');
  await deviceDb.db.set('campaigns', 'c', { name: 'Attic' });
  const send = async () => fsMessages.doc(await sendMessageText('c', '#axe#')).get();
  await saveMacro('c', MACRO_TYPES.PUBLIC, 'm1', { name: 'Axe', value: '//d6//' });
  expect(await send()).toMatchObject({ text: '//d6//' });
  await saveMacro('c', MACRO_TYPES.PUBLIC, 'm1');
  expect(await send()).toMatchObject({ text: '#axe#' });
});
