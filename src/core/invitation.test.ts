/*
 * Follows one invitation from the link to its being forgotten, through sign-in, a navigator that
 * isn't ready and a change of account. The steps build on each other, because the module remembers
 * the code and whom it was shown to.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { device } from '../platform/device';
import { host, registerHost } from './host';
import { forgetInvitation, getKeptInvitationUrl, openKeptInvitation } from './invitation';
import { handleDeepLinkUrl } from './links';
import { resetStore, setUserActive, setUserId, store } from './store';

/**
 * A copy, since `registerHost` writes into the shared object.
 */
const before = { ...host };
afterEach(() => {
  registerHost(before);
  resetStore();
});

it('keeps an invitation until the user and the navigator are there, and it was answered or closed', async () => {
  let ready = false;
  const navigate = vi.fn(() => ready);
  registerHost({ navigate });
  vi.spyOn(device, 'getCodeAddress').mockReturnValue('https://app.example/auth/login?a=1');
  // The last `inviteByLink` in the path counts, and the query stays part of the code.
  handleDeepLinkUrl('https://zund.example/inviteByLink/old/inviteByLink/abc?from=mail');
  expect(await openKeptInvitation()).toBe(false);
  expect(navigate).not.toHaveBeenCalled();
  expect(await getKeptInvitationUrl()).toBe('https://app.example/inviteByLink/abc?from=mail');

  setUserId('ann');
  store.dispatch(setUserActive(true));
  // The navigator answers false, so the invitation isn't marked as shown and the next call tries
  // again; the one after that finds it shown.
  await openKeptInvitation();
  ready = true;
  await openKeptInvitation();
  await openKeptInvitation();
  const opened = ['INVITE_BY_LINK_ACCEPT', { inviteCode: 'abc?from=mail' }];
  expect(navigate.mock.calls).toEqual([opened, opened]);
  expect(await getKeptInvitationUrl()).toBeDefined();

  // It was meant for another account, with which the same person comes back.
  setUserId('ann2');
  expect(await openKeptInvitation()).toBe(true);
  expect(navigate.mock.calls).toEqual([opened, opened, opened]);
  forgetInvitation();
  expect(await getKeptInvitationUrl()).toBeUndefined();
  // What else opens by itself waits for the next start, however early the answer came.
  expect(await openKeptInvitation()).toBe(true);
  // Nothing is kept and ben was shown nothing, so the answer is false.
  setUserId('ben');
  expect(await openKeptInvitation()).toBe(false);
});
