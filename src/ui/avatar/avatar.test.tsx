import { fireEvent, render, screen } from '@testing-library/react';
import type { ReactElement } from 'react';
import { Provider } from 'react-redux';
import { afterAll, expect, test, vi } from 'vitest';
import { CHAR_COLORS } from '../../core/constants';
import { store } from '../../core/store';
import { type CampaignCharacter, syncDb, type User } from '../../data/app';
import { checkCharacterIsNPC } from '../../messaging/characters/activeCharacters';
import { getContrast } from '../theme/contrast';
import { Avatar, AvatarUser, Character, getAvatarComponentByType, getCharacterColor } from '.';
import { getInitials } from './initials';

afterAll(() => syncDb.reset());

const draw = (element: ReactElement) => render(<Provider store={store}>{element}</Provider>);

test.each([
  ['ann', 'A'],
  ['Ann ', 'A'],
  ['ann of the lee', 'AL'],
  ['- -', '--'],
  ['', ''],
  ['🐉 karn', '🐉K'],
  ['👩🏽‍🚀', '👩🏽‍🚀'],
  ['🇧🇷 e\u0301lan', '🇧🇷E\u0301'],
])('the initials of "%s" are "%s"', (title, initials) => expect(getInitials(title)).toBe(initials));

/** As the theme writes colours. */
const toHex = (color: string) =>
  `#${(color.match(/\d+/g) ?? []).map(part => Number(part).toString(16).padStart(2, '0')).join('')}`;

test.each(CHAR_COLORS)('initials can be read on %s', color => {
  const { getByText } = draw(<Avatar title="Ann" color={color} />);
  const initials = getByText('A');
  const ground = initials.parentElement as HTMLElement;
  const [ink, paper] = [getComputedStyle(initials).color, getComputedStyle(ground).backgroundColor].map(
    toHex,
  );
  expect(getContrast(ink ?? '', paper ?? '')).toBeGreaterThanOrEqual(4.5);
});

test('a picture stands in place of the initials while it is not broken, and is tried again with the network', () => {
  const picture = document.createElement('img');
  const load = vi.spyOn(window, 'Image').mockImplementation(function load() {
    return picture;
  });
  const { container } = draw(<Avatar source="https://example.org/a.png" title="Ann Lee" />);
  expect(container.textContent).toBe('');
  fireEvent.error(picture);
  expect(container.textContent).toBe('AL');
  fireEvent(window, new Event('online'));
  expect(container.textContent).toBe('');
  load.mockRestore();
  expect(getInitials('Ann Lee', 'tiny')).toBe('A');
});

test('what a user can no longer do is told before anything else', () => {
  const read = (user: Partial<User>, showStatusBadge = false) => {
    const { container } = draw(
      <AvatarUser user={{ key: 'ann', ...user }} showStatusBadge={showStatusBadge} badge={<b>mine</b>} />,
    );
    // An icon is one letter of its own font, and drawn when that has come.
    return container.textContent;
  };
  expect(read({ name: 'Ann' })).toBe('Amine');
  expect(read({ name: 'Ann' }, true)).toBe('A');
  expect(read({ name: 'Ann', deleted: true })).not.toContain('mine');
  expect(read({ name: 'Ann', protected: { banned: true } }, true)).not.toContain('mine');
});

test('characters have a colour and players', () => {
  expect([3, '#123456', 0, 9, undefined].map(getCharacterColor)).toEqual([
    '#ED3BC8',
    '#123456',
    '#E54052',
    undefined,
    undefined,
  ]);
  const players: CampaignCharacter['players'][] = [undefined, {}, { ann: true }];
  expect(players.map(list => checkCharacterIsNPC({ players: list }))).toEqual([true, true, false]);
  expect(draw(<Character />).container.textContent).toBe('');
  expect(getAvatarComponentByType('CHARACTER')).toBe(Character);
  expect(getAvatarComponentByType('toString' as 'USER')).toBeUndefined();
  expect(screen.queryByRole('button')).toBeNull();
});
