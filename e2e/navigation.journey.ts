import { expect, test } from 'vitest';
import { DESKTOP, PHONE, startWorld } from './harness';
import { createAccount, signIn } from './harness/account';

const world = await startWorld();
const id = await createAccount(world, 'anna');
const anna = await world.join('anna');
const { page } = anna;

/** The route in front, by the navigation's own word: development builds hand it out. */
const getRoute = () =>
  page.evaluate(() => {
    const { zundNavigation } = globalThis as unknown as {
      zundNavigation?: { current?: { getCurrentRoute(): { name: string } | undefined } };
    };
    return zundNavigation?.current?.getCurrentRoute()?.name;
  });
const showsRoute = (name: string) => expect.poll(getRoute).toBe(name);

const navigate = (route: string, params?: object) =>
  page.evaluate(
    ([route, params]) => {
      const { zundNavigation } = globalThis as unknown as {
        zundNavigation: { current: { navigate(route: string, params?: object): void } };
      };
      zundNavigation.current.navigate(route, params);
    },
    [route, params] as const,
  );
const getPath = () => decodeURIComponent(new URL(page.url()).pathname);

test('who is signed out meets the sign-in at every address', async () => {
  await anna.open('/settings');
  await showsRoute('LOGIN');
  await signIn(anna, 'anna');
  await showsRoute('WELCOME');
});

test('every address opens its screen, also after a reload', async () => {
  const addresses = {
    '/': 'WELCOME',
    '/welcome': 'WELCOME',
    '/soon': 'COMING_SOON',
    '/discover': 'LOOKING_FOR_PLAYERS',
    '/diceSpecification': 'DICE_SPECIFICATION',
    '/campaignCreate': 'CAMPAIGN_EDIT_INFO',
    '/formula': 'CHAT_HELP',
    '/settings': 'SETTINGS',
    // Only for those who are signed out, or for the app itself.
    '/auth/login': 'WELCOME',
    // Without a picture there is nothing to edit.
    '/imageEditor': 'WELCOME',
    '/loading': 'WELCOME',
    '/updater': 'WELCOME',
    // Which character?
    '/character': 'WELCOME',
    '/character?campaignId=c1': 'CHAT',
  };
  for (const [path, route] of Object.entries(addresses)) {
    await anna.open(path);
    await showsRoute(route);
    // The address follows the state.
    if (!['WELCOME', 'CHAT'].includes(route)) await expect.poll(getPath).toBe(path);
  }
  for (const path of ['/discover', '/settings'] as const) {
    await anna.open(path);
    await page.reload();
    await showsRoute(addresses[path]);
    expect(getPath()).toBe(path);
  }
  // As after a reload in the middle of an edit.
  await anna.open('/campaign/c1');
  await anna.open('/imageEditor');
  await showsRoute('CHAT');
  await expect.poll(getPath).toBe('/campaign/c1');
  expect(anna.errors).toEqual([]);
});

test('an address of what there is not ends with words, neither white nor waiting', async () => {
  const NOTHING = 'No Info Found!';
  const FAILED = 'Ouch! Something is wrong!';
  const addresses = {
    '/campaign/x': ['CHAT', 'This chat is not here'],
    '/contact/x': ['CHAT', 'This chat is not here'],
    '/inviteByLink/x': ['INVITE_BY_LINK_ACCEPT', 'Unable to Join'],
    '/pinned?campaignId=x': ['CAMPAIGN_PINNED_MESSAGE_EDIT', NOTHING],
    '/addMembers?campaignId=x': ['CAMPAIGN_ADD_MEMBERS', NOTHING],
    '/user?userId=x': ['USER_PUBLIC_PROFILE', '???'],
    '/character?campaignId=x&characterId=x': ['CHARACTER', FAILED],
    '/campaignSettings?campaignId=x': ['CAMPAIGN_SETTINGS', NOTHING],
    '/campaignSettings?campaignId=x&screen=CAMPAIGN_LFP_SETTINGS': ['CAMPAIGN_LFP_SETTINGS', NOTHING],
    '/campaignSettings?campaignId=x&type=PUBLIC&screen=CAMPAIGN_MACRO_EDIT': ['CAMPAIGN_MACRO_EDIT', NOTHING],
    '/campaignSheetTemplate?campaignId=x': ['CAMPAIGN_SHEET_TEMPLATE', FAILED],
    '/askingToJoin?campaignId=x': ['ASKING_TO_JOIN_LIST', 'No requests to join'],
    '/askingToJoin?campaignId=x&atjId=x&screen=ASKING_TO_JOIN_DETAILS': [
      'ASKING_TO_JOIN_DETAILS',
      'No requests to join',
    ],
    '/lfpDetails?lfpId=x': ['LOOKING_FOR_PLAYERS_DETAILS', NOTHING],
    '/namedCharacterSettings?campaignId=x': ['NAMED_CHARACTERS_SETTINGS', 'No named characters'],
    '/settings?id=x&screen=TUTORIAL': ['TUTORIAL', NOTHING],
  };
  for (const [path, [route = '', text = '']] of Object.entries(addresses)) {
    await anna.open(path);
    await showsRoute(route);
    await page.getByText(text, { exact: true }).last().waitFor();
  }
  // Nor does a button lead to the details of what there is not.
  await anna.open('/campaign/x');
  await page.getByText('This chat is not here', { exact: true }).last().waitFor();
  await page.getByRole('button', { name: 'Campaign', exact: true }).waitFor({ state: 'detached' });
}, 480_000);

const openChat = (id: string) => {
  const chat = { type: 0, id };
  const params = { ...chat, screen: 'CHAT_STACK', params: { screen: 'CHAT', params: chat } };
  return navigate('MIDDLE_STACK', { screen: 'CHAT_DRAWER', params });
};

test('the browser goes back and forward through what was opened', async () => {
  await anna.open('/welcome');
  await showsRoute('WELCOME');
  await page.getByRole('button', { name: 'Menu' }).click();
  await page.getByRole('button', { name: 'DISCOVER CAMPAIGNS' }).click();
  await showsRoute('LOOKING_FOR_PLAYERS');
  await navigate('SETTINGS_STACK');
  await showsRoute('SETTINGS');
  await navigate('SETTINGS_STACK', { screen: 'WHATS_NEW' });
  await showsRoute('WHATS_NEW');

  for (const route of ['SETTINGS', 'LOOKING_FOR_PLAYERS']) {
    await page.goBack();
    await showsRoute(route);
  }
  expect(getPath()).toBe('/discover');
  for (const route of ['SETTINGS', 'WHATS_NEW']) {
    await page.goForward();
    await showsRoute(route);
  }
  // The route changes before its screen is there.
  await page.getByRole('heading', { name: "What's New" }).waitFor();
  // The cross closes the popup from any depth. By a key, as it still slides in.
  await page.getByRole('button', { name: 'Close' }).press('Enter');
  await showsRoute('LOOKING_FOR_PLAYERS');
});

test('a chat opened from above another takes its place', async () => {
  await anna.open('/campaign/c1');
  await showsRoute('CHAT');
  await navigate('SETTINGS_STACK');
  await showsRoute('SETTINGS');
  await openChat('c2');
  await expect.poll(getPath).toBe('/campaign/c2');
  await navigate('CHARACTER_STACK');
  await showsRoute('CHARACTER');
  await openChat('c3');
  await expect.poll(getPath).toBe('/campaign/c3');
  await showsRoute('CHAT');
  const count = await page.evaluate(() => {
    const { zundNavigation } = globalThis as unknown as {
      zundNavigation: { current: { getRootState(): unknown } };
    };
    return JSON.stringify(zundNavigation.current.getRootState()).match(/"name":"CHAT"/g)?.length;
  });
  expect(count).toBe(1);
  // The browser leads back through all of them.
  for (const path of ['/character', '/campaign/c2', '/settings', '/campaign/c1']) {
    await page.goBack();
    await expect.poll(getPath).toBe(path);
  }
  await showsRoute('CHAT');
});

test('back and forward lead through every page that was visited, also twice', async () => {
  const press = async (name: string) => {
    const menu = page.getByRole('button', { name: /^Menu/ });
    if (page.viewportSize()?.width === PHONE.width) await menu.click();
    await page.getByRole('button', { name, exact: true }).click();
  };
  const visits: [path: string, go: () => Promise<unknown>][] = [
    ['/welcome', () => anna.open('/welcome')],
    ['/campaign/c1', () => openChat('c1')],
    ['/discover', () => press('DISCOVER CAMPAIGNS')],
    ['/welcome', () => press('HOME')],
    ['/campaign/c2', () => openChat('c2')],
    ['/welcome', () => press('HOME')],
  ];
  const paths = visits.map(([path]) => path);
  for (const viewport of [PHONE, DESKTOP]) {
    await page.setViewportSize(viewport);
    const isAt = (path: string) => expect.poll(getPath, { message: `at ${viewport.width}` }).toBe(path);
    for (const [path, go] of visits) {
      await go();
      await isAt(path);
      // The address of the home screen is there before it.
      if (path === '/welcome') await showsRoute('WELCOME');
    }
    for (const path of paths.slice(0, -1).reverse()) {
      await page.goBack();
      await isAt(path);
    }
    for (const path of paths.slice(1)) {
      await page.goForward();
      await isAt(path);
    }
  }
});

/** What lies around a popup takes no press until it has opened. */
const canPressBeside = () =>
  expect
    .poll(() => page.evaluate(() => !!document.elementFromPoint(5, 5)?.closest('button[aria-hidden=true]')))
    .toBe(true);

test('large windows keep the menu and the details beside a chat, and open panels and popups', async () => {
  const menu = page.getByLabel('HOME', { exact: true });
  const showsMenu = async () => ((await menu.boundingBox())?.x ?? 0) >= 0;
  /** What has opened slides in. */
  const rests = () => page.getByRole('heading').last().click({ trial: true });
  for (const width of [390, 991, 992, 1280]) {
    const isLarge = width >= 992;
    await page.setViewportSize({ width, height: 800 });
    await anna.open('/campaign/c1');
    await showsRoute('CHAT');
    await expect.poll(showsMenu, { message: `the menu at ${width}` }).toBe(isLarge);
    await anna.photograph(`chat-${width}`);

    await navigate('CAMPAIGN_SETTINGS_STACK', {
      screen: 'CAMPAIGN_SETTINGS',
      params: { campaignId: 'c1' },
    });
    await showsRoute('CAMPAIGN_SETTINGS');
    await rests();
    await anna.photograph(`panel-${width}`);
    // Beside a panel the rest stays in use, also for who reads by ear.
    if (isLarge) await page.getByRole('button', { name: 'HOME', exact: true }).waitFor();
    await page.keyboard.press('Escape');
    await showsRoute('CHAT');

    await navigate('SETTINGS_STACK');
    await showsRoute('SETTINGS');
    await rests();
    await anna.photograph(`popup-${width}`);
    if (isLarge) await canPressBeside();
    await page.mouse.click(5, 5);
    await showsRoute(isLarge ? 'CHAT' : 'SETTINGS');
  }
});

test('a screen with unsaved changes asks before it is left, by whichever way', async () => {
  await page.setViewportSize(PHONE);
  await anna.open('/gallery/navigation');
  const field = page.getByRole('textbox');
  const question = page.getByText(/unsaved changes/);
  const answer = async (name: string) => {
    await page.getByRole('button', { name }).click();
    await question.waitFor({ state: 'detached' });
  };
  const edit = async (text: string) => {
    await page.getByRole('button', { name: 'ModalStack', exact: true }).click();
    await page.getByRole('button', { name: 'Edit' }).click();
    await field.fill(text);
  };

  await edit('a first draft');
  await page.goBack();
  await question.waitFor();
  await anna.photograph('unsaved');
  await answer('Cancel');
  expect(await field.inputValue()).toBe('a first draft');
  // Also from inside the input; and the question stays when the key is let go.
  await field.press('Escape');
  await question.waitFor();
  await answer('Cancel');

  // A refused save stays, and so does the question.
  await field.fill('refused');
  for (const _ of [1, 2]) {
    await page.getByRole('button', { name: 'Back' }).click();
    await answer('Save Changes');
    expect(await field.inputValue()).toBe('refused');
  }
  await page.getByRole('button', { name: 'Back' }).click();
  await answer('Discard Changes');
  await field.waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Edit' }).waitFor();

  // A press beside a popup closes the whole of it.
  await page.setViewportSize(DESKTOP);
  await anna.open('/settings?screen=SETTINGS&screen=USER_EDIT_PROFILE');
  await page.getByRole('textbox', { name: 'Nickname' }).fill('Somebody else');
  await canPressBeside();
  await page.mouse.click(5, 5);
  await answer('Discard Changes');
  await showsRoute('WELCOME');

  // The settings open above what is edited beside a chat, and a logout would end both.
  await anna.open(`/character?campaignId=tutorial-${id}&characterId=tutorial-main&screen=CHARACTER_EDIT`);
  await page.getByRole('textbox', { name: 'Name' }).fill('Somebody else');
  await page.getByRole('button', { name: 'SETTINGS', exact: true }).click();
  await page.getByRole('button', { name: 'LOGOUT' }).click();
  await question.waitFor();
  await answer('Cancel');
  expect(anna.errors).toEqual([]);
});

test('the keyboard stays in what is in front, and finds its way back', async () => {
  await page.setViewportSize(PHONE);
  await anna.open('/welcome');
  await showsRoute('WELCOME');
  const isIn = (selector: string) =>
    page.evaluate(selector => !!document.activeElement?.closest(selector), selector);
  const opener = page.getByRole('button', { name: 'Menu' });
  const entry = page.getByRole('navigation').getByRole('button', { name: 'SETTINGS' });

  // The closed drawer is passed by.
  expect(await entry.evaluate(node => !!node.closest('[inert]'))).toBe(true);
  await opener.focus();
  await page.keyboard.press('Enter');
  await expect.poll(() => isIn('nav')).toBe(true);
  await page.keyboard.press('Escape');
  await expect.poll(() => opener.evaluate(node => node === document.activeElement)).toBe(true);

  await page.keyboard.press('Enter');
  await expect.poll(() => isIn('nav')).toBe(true);
  await entry.focus();
  await page.keyboard.press('Enter');
  await showsRoute('SETTINGS');
  // What lies below the popup takes no focus, and its headings are not read.
  await expect.poll(() => isIn('main, nav')).toBe(false);
  for (let i = 0; i < 12; i += 1) {
    await page.keyboard.press('Tab');
    expect(await isIn('main, nav')).toBe(false);
  }
  expect(await page.getByRole('heading').allTextContents()).not.toContain('Tips and Guides');
  // From a field back to the row that led there.
  const row = page.getByRole('button', { name: 'Change Password' });
  await row.focus();
  await page.keyboard.press('Enter');
  await page.getByRole('group', { name: 'Change Password' }).waitFor();
  await page.getByLabel('New Password', { exact: true }).focus();
  await page.keyboard.press('Escape');
  await expect.poll(() => row.evaluate(node => node === document.activeElement)).toBe(true);
  await page.getByRole('dialog', { name: 'Settings' }).waitFor();
  await page.keyboard.press('Escape');
  await showsRoute('WELCOME');
  await expect.poll(() => entry.evaluate(node => node === document.activeElement)).toBe(true);
});
