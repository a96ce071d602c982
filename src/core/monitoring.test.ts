import { expect, it } from 'vitest';
import { internalError } from './errors';
import { heldCalls, sentryBeforeSend, sentryIdentifyUser } from './monitoring';

it('keeps calls in memory while the build names no service', () => {
  heldCalls.length = 0;
  const error = new Error('broken');
  sentryIdentifyUser('ann');
  internalError(error, 'Test step');
  expect(heldCalls).toEqual([
    { method: 'setUser', args: [{ id: 'ann' }] },
    { method: 'captureException', args: [error, { tags: { context: 'Test step' } }] },
  ]);
});

it('sends no mail address, and no breadcrumb that the service made by itself', () => {
  const event = sentryBeforeSend({
    type: undefined,
    exception: { values: [{ type: 'Error', value: 'No account ann@example.org' }] },
    breadcrumbs: [
      { category: 'auth', message: 'signed in' },
      { category: 'console', message: 'Dear Bob' },
    ],
    request: { url: 'https://zund.example/inviteByLink/abc' },
  });
  const sent = JSON.stringify(event);
  expect(sent).toContain('signed in');
  expect(sent).not.toMatch(/ann@|Dear Bob|abc/);
});
