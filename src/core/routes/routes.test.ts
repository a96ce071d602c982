import { expect, test } from 'vitest';
import { host } from '../host';
import { NAVIGATORS, ROUTES, SCREENS } from '.';

test('every route has its name, and what a navigator holds is a route', () => {
  expect(Object.entries(ROUTES).filter(([key, name]) => key !== name)).toEqual([]);
  expect(
    Object.values<readonly string[]>(NAVIGATORS)
      .flat()
      .filter(name => !(name in ROUTES)),
  ).toEqual([]);
  expect(Object.keys(ROUTES)).toHaveLength(Object.keys({ ...NAVIGATORS, ...SCREENS }).length);
});

// Read by the type checker alone: each of these must not compile.
export const misspelt = () => {
  // @ts-expect-error no such route
  host.navigate('CHARACTR');
  // @ts-expect-error which character?
  host.navigate('CHARACTER');
  // @ts-expect-error a misspelt parameter
  host.navigate('CHARACTER', { campaignId: 'c1', characterID: 'x' });
  // @ts-expect-error a misspelt one that may be left out
  host.navigate('CHAT_HELP', { hideFormatingRules: true });
  // @ts-expect-error a parameter for a screen that takes none
  host.navigate('SETTINGS', { userId: 'u1' });
  // @ts-expect-error the stack does not hold this screen
  host.navigate('CHARACTER_STACK', { screen: 'SETTINGS' });
  // @ts-expect-error a misspelt parameter inside a stack
  host.navigate('USER_STACK', { screen: 'USER_PUBLIC_PROFILE', params: { userID: 'u1' } });
};
