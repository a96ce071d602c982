import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { type Cloud, createCloud, getLocalServerSettings, setCloud } from '../../core/cloud';
import { host, registerHost } from '../../core/host';
import { CAMPAIGNS } from '../../core/paths';
import { setUserId, store } from '../../core/store';
import { type Campaign, deviceDb, useCampaign } from '../../data/app';
import { i18n } from '../../i18n';
import { DialogRoots, resetModalQueue } from '../modal';
import { confirmUnmute, PinnedMessage, selectMutePeriod } from '.';

const { navigate, toast } = host;
const opened = vi.fn(() => true);
const toasted = vi.fn();
let cloud: Cloud;
beforeAll(async () => {
  await i18n.init({ lng: 'en' });
  setUserId('me');
  registerHost({ navigate: opened, toast: toasted });
  const ports = { documents: 1, accounts: 1, functions: 1, realtime: 1, files: 1 };
  cloud = createCloud(
    getLocalServerSettings({ projectId: 'demo-zund', ports, remoteConfig: {} }, '127.0.0.1'),
    'campaigns',
  );
  setCloud(cloud);
});
afterEach(() => {
  cleanup();
  resetModalQueue();
  vi.restoreAllMocks();
});
afterAll(async () => {
  registerHost({ navigate, toast });
  setUserId(null);
  await deviceDb.reset();
  await cloud.close();
});

const HINT = /^As a GM, you can leave a message/;

test.each<[string, Partial<Campaign>, shown: string | RegExp | undefined, canEdit: boolean]>([
  ['a player', { pinned: 'Friday' }, 'Friday', false],
  ['a player before anything was pinned', {}, undefined, false],
  ['a game master', { owner: 'me', pinned: 'Friday' }, 'Friday', true],
  ['a game master before anything was pinned', { owner: 'me' }, HINT, true],
  ['a game master who has cleared it', { owner: 'me', pinned: '' }, undefined, false],
  ['who writes in private', { contact: true, pinned: 'Friday' }, undefined, false],
])('what is pinned for %s', async (who, campaign, shown, canEdit) => {
  const campaignId = who.replaceAll(' ', '-');
  await deviceDb.collection<Campaign>(CAMPAIGNS).set(campaignId, { membersArray: ['me'], ...campaign });
  const Loaded = () => (useCampaign(campaignId)[0] ? <i>loaded</i> : null);
  const { container } = render(
    <Provider store={store}>
      <PinnedMessage campaignId={campaignId} />
      <Loaded />
    </Provider>,
  );
  await screen.findByText('loaded');
  if (shown) screen.getByText(shown);
  else expect(container.textContent).toBe('loaded');
  const editor = screen.queryByRole('button', { name: 'Pinned Message' });
  expect(!!editor).toBe(canEdit);
  if (!editor) return;
  fireEvent.click(editor);
  expect(opened).toHaveBeenLastCalledWith('CAMPAIGN_PINNED_MESSAGE_EDIT', { campaignId });
});

test('a chat is muted for a time that the user picks, and a refusal is told', async () => {
  const answer = (body: object, status = 200) => new Response(JSON.stringify(body), { status });
  const fetched = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => answer({ result: null }));
  // An earlier file's client may still ask for something of its own.
  const getSent = () =>
    fetched.mock.calls.flatMap(([, init]) => (init?.body ? JSON.parse(init.body as string).data : []));
  render(<DialogRoots />);

  act(() => selectMutePeriod('c1'));
  await screen.findByText('Mute Notifications for');
  for (const text of ['1 hour', '8 hours', '1 month', 'Until I turn it back on']) screen.getByText(text);
  fireEvent.click(screen.getByText('1 week'));
  await waitFor(() => expect(getSent()).toMatchObject([{ campaignId: 'c1', mutedHours: 168 }]));
  await waitFor(() => expect(screen.queryByText('Disabling Notifications...')).toBeNull());

  fetched.mockImplementation(async () => answer({ error: { status: 'PERMISSION_DENIED' } }, 403));
  act(() => void confirmUnmute('c1'));
  fireEvent.click(await screen.findByText('Enable Notifications'));
  await waitFor(() => expect(toasted).toHaveBeenCalledTimes(1));
  expect(getSent()[1]).not.toHaveProperty('mutedHours');
  await waitFor(() => expect(screen.queryByText('Enabling Notifications...')).toBeNull());
});
