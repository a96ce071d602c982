import { render, screen } from '@testing-library/react';
import { beforeAll, expect, test } from 'vitest';
import { ATJ_STATUS } from '../../core/constants';
import { i18n } from '../../i18n';
import { LFPBadgePlayerSlots, LFPDescription } from '.';

beforeAll(() => i18n.init({ lng: 'en' }));

test.each([
  [1, '2/2'],
  [9, '2/10'],
  [0, '2/10'],
  [null, '2/10'],
  [undefined, '2/10'],
  ['5', '2/6'],
  ['many', '2/10'],
])('a listing for %s players has seats %s', (playerSlots, text) => {
  render(<LFPBadgePlayerSlots membersCount={2} playerSlots={playerSlots} />);
  expect(screen.getByRole('img', { name: `Players Slots: ${text}` }).textContent).toContain(text);
});

test.each([
  [undefined, 'You asked to join'],
  [{ status: ATJ_STATUS.ASKED, reply: 'no' }, 'You asked to join'],
  [{ status: ATJ_STATUS.ACCEPTED, reply: 'Welcome' }, 'Your request was accepted: Welcome'],
  [{ status: ATJ_STATUS.REJECTED, reply: '' }, 'Your request was rejected'],
  [
    { status: ATJ_STATUS.UNLISTED, reply: 'no' },
    'This campaign was removed from the "Looking for Players" list.',
  ],
])('the request %o reads "%s"', (atj, text) => {
  expect(render(<LFPDescription atj={atj} />).container.textContent?.endsWith(` ${text}`)).toBe(true);
});
