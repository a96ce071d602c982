import { render, renderHook, waitFor } from '@testing-library/react';
import type { PropsWithChildren } from 'react';
import { Provider } from 'react-redux';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { ZUND_BOT_USER_ID } from '../../core/constants';
import { setUserId, store } from '../../core/store';
import { deviceDb } from '../../data/app';
import type { LocalMessage } from '../../data/app/records';
import { i18n } from '../../i18n';
import { ChatDeleted, SystemMessageText, useChatMessageSender } from '.';

const wrapper = ({ children }: PropsWithChildren) => <Provider store={store}>{children}</Provider>;

beforeAll(async () => {
  await i18n.init();
  setUserId('me');
  await deviceDb.db.set('campaigns', 'c1', { characters: { hero: { name: 'Hero', color: '#123456' } } });
});
afterAll(async () => {
  setUserId(null);
  await deviceDb.reset();
});

test.each([
  ['hero', { type: 'CHARACTER', name: 'Hero', color: '#123456' }],
  ['*#*Old Bo ', { type: '*#*', name: 'Old Bo ', color: expect.stringMatching(/^#/) }],
  ['*NARRATOR*', { type: '*NARRATOR*', name: 'GM', color: '#777777' }],
  ['gone', { type: 'USER', color: expect.any(String) }],
])('%s speaks as %o', async (character, voice) => {
  const { result } = renderHook(() => useChatMessageSender({ campaignId: 'c1', player: 'ann', character }), {
    wrapper,
  });
  const shared = { userId: 'ann', character, sameUser: false };
  await waitFor(() => expect(result.current).toEqual({ ...shared, ...voice }));
});

test('users speak for themselves, in colours of their own', () => {
  const draw = (player?: string) =>
    renderHook(() => useChatMessageSender(player ? { campaignId: 'c1', player } : undefined), { wrapper })
      .result.current;
  const [own, other, none] = [draw('me'), draw('ann'), draw()];
  expect([own.sameUser, other.sameUser, none.sameUser]).toEqual([true, false, false]);
  expect(new Set([own.bubbleColor, other.bubbleColor, none.bubbleColor]).size).toBe(3);
  expect(none.bubbleColor).toBeUndefined();
});

test.each<[Partial<LocalMessage>, string]>([
  [{ system: 'MEMBER_LEFT' }, 'ZUND LEFT'],
  [{ system: 'MEMBER_ADDED', targetPlayer: { id: 'me' } }, 'ZUND ADDED YOU'],
  [{ system: 'CAMPAIGN_MAKE_CO_GM', targetPlayer: { id: 'me' } }, 'YOU ARE NOW A CO-GM'],
  [{ system: 'CAMPAIGN_DISMISS_CO_GM' }, 'ZUND IS NOT A CO-GM ANYMORE'],
  [
    { system: 'CAMPAIGN_NAME_UPDATED', text: '[[actor]] & Co.' },
    'ZUND CHANGED THE CAMPAIGN NAME TO "[[actor]] & Co."',
  ],
  [{ system: 'NO_MORE_MESSAGES' }, ''],
])('%o reads %s', (message, text) => {
  const { container } = render(
    <SystemMessageText currentMessage={{ player: ZUND_BOT_USER_ID, ...message }} uppercase />,
    { wrapper },
  );
  expect(container.textContent?.replace(/\s+/g, ' ')).toBe(text);
});

test('a report is not seen before its names, and waits for them only so long', async () => {
  const { container } = render(
    <SystemMessageText
      currentMessage={{ system: 'MEMBER_ADDED', player: 'ann', targetPlayer: { id: 'me' } }}
    />,
    { wrapper },
  );
  const opacity = () => getComputedStyle(container.firstElementChild as Element).opacity;
  expect(opacity()).toBe('0');
  await waitFor(() => expect(opacity()).not.toBe('0'));
  await waitFor(() => expect(container.textContent).toBe('??? ADDED You'));
});

test('who deleted a message is told', () => {
  const draw = (change: LocalMessage['change']) =>
    render(<ChatDeleted message={{ change }} />, { wrapper }).container.textContent;
  expect(draw(2)).toContain('This message was deleted');
  expect(draw(3)).toContain('Message deleted by the campaign owner');
  expect(draw(1)).not.toMatch(/deleted/);
});
