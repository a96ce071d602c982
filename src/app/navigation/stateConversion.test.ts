/*
 * Tests the conversion between addresses and navigation states in both directions, against the
 * app's real linking configuration. Most cases read a path and flatten the resulting state to a
 * string of names, or look only at the route in front. Others build a state by hand and check the
 * path written for it. Together they fix what a reload or a shared address must bring back, and
 * what opens when an address lacks something.
 */
import { describe, expect, it } from 'vitest';
import { LINKING } from './linking';
import { getPathFromState, getStateFromPath, type RouteState } from './stateConversion';

const { config } = LINKING;
const read = (path: string) => getStateFromPath(path, config);

/** The routes of each level from the outermost in; the last of a level is in front. */
const getNames = (state?: RouteState): string =>
  state
    ? state.routes.map(route => route.name + (route.state ? ` > ${getNames(route.state)}` : '')).join(' | ')
    : '';
/**
 * Goes by the last route and not by index, since a state that was just read from a path need not
 * have one.
 */
const getFront = (state?: RouteState): RouteState['routes'][number] | undefined => {
  const front = state?.routes.at(-1);
  return front?.state ? getFront(front.state) : front;
};

/** As the navigators complete a state: every level knows which route is in front. */
const open = (path: string): RouteState => {
  const complete = (state: RouteState): RouteState => ({
    index: state.routes.length - 1,
    routes: state.routes.map(route => ({ ...route, state: route.state && complete(route.state) })),
  });
  return complete(read(path) as RouteState);
};

/**
 * These prefixes spell out the levels around a route. MIDDLE routes lie inside MIDDLE_STACK with
 * the welcome stack below, while POPUP routes stand beside MAIN_STACK. In a MIDDLE row, a bar
 * after CHAT returns to the level of CHAT_DRAWER, because putChatBelow sets the whole drawer under
 * the opened route.
 */
const MAIN = 'TEMPLATE_ROUTE_APP > MAIN_STACK';
const MIDDLE = `${MAIN} > WELCOME_STACK | MIDDLE_STACK >`;
const POPUP = `${MAIN} |`;
const CHAT = 'CHAT_DRAWER > CHAT_STACK > CHAT';

describe('addresses', () => {
  // A stack without parameters ends at its own name, as in '/discover': openRoute leaves its first
  // screen to the navigator. With parameters, as in '/user?userId=u2', the screen inside is opened
  // too. A campaignId puts the chat below only for routes in MIDDLE_STACK, so
  // '/namedCharacter?campaignId=c1' has none.
  it.each([
    ['/welcome', `${MAIN} > WELCOME_STACK > WELCOME`],
    ['/soon', `${MAIN} > WELCOME_STACK | COMING_SOON`],
    ['/discover', `${MAIN} > WELCOME_STACK | LOOKING_FOR_PLAYERS_STACK`],
    ['/campaign/c1', `${MIDDLE} ${CHAT}`],
    ['/contact/u2', `${MIDDLE} ${CHAT}`],
    ['/pinned?campaignId=c1', `${MIDDLE} ${CHAT} | CAMPAIGN_PINNED_MESSAGE_EDIT`],
    ['/addMembers?campaignId=c1', `${MIDDLE} ${CHAT} | CAMPAIGN_ADD_MEMBERS`],
    [
      '/campaignPanel?campaignId=c1&screen=CAMPAIGN_INVITE_LINK',
      `${MIDDLE} ${CHAT} | ROOT_MODAL_STACK > CAMPAIGN_INVITE_LINK`,
    ],
    ['/user?userId=u2', `${MIDDLE} USER_STACK > USER_PUBLIC_PROFILE`],
    ['/user?userId=u2&campaignId=c1', `${MIDDLE} ${CHAT} | USER_STACK > USER_PUBLIC_PROFILE`],
    ['/character?campaignId=c1&characterId=x', `${MIDDLE} ${CHAT} | CHARACTER_STACK > CHARACTER`],
    ['/campaignSettings?campaignId=c1', `${MIDDLE} ${CHAT} | CAMPAIGN_SETTINGS_STACK > CAMPAIGN_SETTINGS`],
    [
      '/campaignSheetTemplate?campaignId=c1',
      `${MIDDLE} ${CHAT} | CAMPAIGN_SHEET_TEMPLATE_STACK > CAMPAIGN_SHEET_TEMPLATE`,
    ],
    ['/askingToJoin?campaignId=c1', `${MIDDLE} ${CHAT} | ASKING_TO_JOIN_STACK > ASKING_TO_JOIN_LIST`],
    ['/diceSpecification', `${MIDDLE} DICE_SPECIFICATION`],
    ['/auth/login', `${POPUP} AUTH_STACK > LOGIN`],
    ['/auth/signup', `${POPUP} AUTH_STACK > LOGIN | AUTH_EMAIL_SIGN_UP`],
    ['/auth/setupAccount', `${POPUP} AUTH_STACK > LOGIN | AUTH_INITIAL_SETUP`],
    ['/auth/verifyEmail', `${POPUP} AUTH_STACK > LOGIN | AUTH_VERIFY_EMAIL`],
    ['/inviteByLink/X7', `${POPUP} INVITE_BY_LINK_ACCEPT`],
    ['/imageEditor', `${POPUP} IMAGE_EDITOR`],
    ['/namedCharacter?campaignId=c1', `${POPUP} NAMED_CHARACTER`],
    ['/namedCharacterSettings?campaignId=c1', `${POPUP} NAMED_CHARACTERS_SETTINGS`],
    ['/userPopup?userId=u2', `${POPUP} USER_STACK_POPUP > USER_PUBLIC_PROFILE`],
    ['/campaignCreate', `${POPUP} CAMPAIGN_CREATE_STACK`],
    ['/formula', `${POPUP} FORMULA_FIELD_STACK`],
    ['/lfpDetails?lfpId=c1', `${POPUP} LOOKING_FOR_PLAYERS_DETAILS_STACK > LOOKING_FOR_PLAYERS_DETAILS`],
    ['/askingToJoinPopup?campaignId=c1', `${POPUP} ASKING_TO_JOIN_STACK > ASKING_TO_JOIN_LIST`],
    ['/settings', `${POPUP} SETTINGS_STACK`],
    ['/reportContent?context=user', `${POPUP} REPORT_CONTENT`],
    ['/logout', 'TEMPLATE_LOGOUT'],
  ])('%s opens its route and is written back', (path, names) => {
    expect(getNames(read(path))).toBe(names);
    // Reading copies parameters to the routes around and inside a screen. The same path comes back
    // only if writing keeps just those that the shown screens have readers for.
    expect(getPathFromState(open(path), config)).toBe(path);
  });

  it('never open the screens that replace the running app, which still have an address while they show', () => {
    // A trailing slash or a query must not get past APP_ONLY, which has such paths parsed as '/'.
    for (const path of ['/loading', '/loading/', '/updater', '/updater/?x=1'])
      expect(read(path)).toEqual(read('/'));
    expect(getPathFromState({ index: 0, routes: [{ name: 'TEMPLATE_LOADING' }] }, config)).toBe('/loading');
  });

  it('tell a chat by its word', () => {
    // The word in the path becomes the number of the chat's type, 0 for a campaign and 1 for a
    // contact.
    expect(getFront(read('/campaign/c1'))?.params).toEqual({ type: 0, id: 'c1' });
    expect(getFront(read('/contact/u2'))?.params).toEqual({ type: 1, id: 'u2' });
    expect(getFront(read('/inviteByLink/X7'))?.params).toEqual({ inviteCode: 'X7' });
    // A path that matches no pattern gives undefined, unlike '/foo/bar' below, which is parsed and
    // then loses the route it can't show.
    expect(read('/no/such/page')).toBeUndefined();
  });

  // A route that lacks what it needs is dropped, and a level left empty is dropped with it.
  // '/character?campaignId=c1' loses CHARACTER_STACK but keeps the chat put below it; '/character'
  // has no chat either, so MIDDLE_STACK goes too and WELCOME_STACK is in front. A parameter given
  // twice arrives as a list and counts as missing.
  it.each([
    ['an unknown word for a chat', '/foo/bar', 'WELCOME_STACK'],
    ['no character', '/character?campaignId=c1', 'CHAT'],
    ['no campaign either', '/character', 'WELCOME_STACK'],
    ['an empty one', '/pinned?campaignId=', 'WELCOME_STACK'],
    ['two of one kind', '/userPopup?userId=a&userId=b', 'MAIN_STACK'],
    ['an unknown kind', '/campaignSettings?campaignId=c1&type=public&screen=CAMPAIGN_MACRO_EDIT', 'CHAT'],
    [
      'a screen that needs more than the one below it',
      '/character?campaignId=c1&characterId=x&screen=CHARACTER&screen=CHARACTER_SHEET_FIELD',
      'CHARACTER',
    ],
    [
      'a screen that works on what another holds',
      '/settings?screen=LIST_SELECTOR_OPTIONS&screen=WHATS_NEW',
      'WHATS_NEW',
    ],
  ])('with %s open what lies below', (_, path, front) => {
    expect(getFront(read(path))?.name).toBe(front);
  });
});

describe('parameters', () => {
  // Parameters pass from a route to those around and inside it, not to its neighbours: the welcome
  // stack below the chat must not learn the chat's id.
  it('reach every route around a chat, and none beside it', () => {
    const chat = { type: 0, id: 'c1' };
    const [app] = read('/campaign/c1')?.routes ?? [];
    const [home, middle] = app?.state?.routes[0]?.state?.routes ?? [];
    expect(app?.params).toEqual(chat);
    expect(middle?.params).toEqual(chat);
    expect(middle?.state?.routes[0]?.params).toEqual(chat);
    expect(home?.params).toEqual({});
  });
});

describe('writing', () => {
  // Wraps a route in the three outer levels, above a chat drawer. The index of 1 puts that route,
  // not the drawer, in front.
  const inMiddle = (route: object): RouteState => {
    const wrap = (name: string, state: RouteState) => ({ index: 0, routes: [{ name, state }] });
    const middle = { index: 0, routes: [{ name: 'CHAT_DRAWER' }] } as RouteState;
    const routes = [...middle.routes, route] as RouteState['routes'];
    return wrap('TEMPLATE_ROUTE_APP', wrap('MAIN_STACK', wrap('MIDDLE_STACK', { index: 1, routes })));
  };

  it('ends at the deepest route that has an address, without how its inner screen was opened', () => {
    const params = { screen: 'CHARACTER', params: { characterId: 'x' }, initial: true };
    expect(getPathFromState(inMiddle({ name: 'CHARACTER_STACK', params }), config)).toBe('/character');
    // TUTORIAL_STACK has no entry in the configuration, so the path ends at the level around it.
    expect(getPathFromState(inMiddle({ name: 'TUTORIAL_STACK', params }), config)).toBe('/');
    expect(getPathFromState(undefined, config)).toBe('');
  });

  // The space checks the encoding, and '007' checks that an id stays a string and keeps its zeros.
  const character = { campaignId: 'c 1', characterId: '007' };
  const CHARACTER = { name: 'CHARACTER', params: character };
  // One open screen that is also the stack's first needs no screen parameter. With CHAT_HELP above
  // it both names are written, from the lowest up, and the flag must come back as a boolean.
  it.each([
    ['a screen', [CHARACTER], '/character?campaignId=c%201&characterId=007'],
    [
      'the screens above one another, with flags and numbers',
      [CHARACTER, { name: 'CHAT_HELP', params: { hideFormattingRules: true } }],
      '/character?campaignId=c%201&characterId=007&hideFormattingRules=true&screen=CHARACTER&screen=CHAT_HELP',
    ],
  ])('keeps what %s shows, which a reload finds', (_, routes, path) => {
    const state = { index: routes.length - 1, routes };
    expect(getPathFromState(inMiddle({ name: 'CHARACTER_STACK', state }), config)).toBe(path);
    // Goes through the app route and MAIN_STACK to its second route, MIDDLE_STACK, and takes what
    // is open there.
    const open = read(path)?.routes[0]?.state?.routes[0]?.state?.routes[1]?.state?.routes;
    // Only a partial match fits, as reading adds passed-on parameters to the routes. The drawer
    // was built without any, so its type and id come from the campaignId in the address.
    expect(open).toMatchObject([
      { name: 'CHAT_DRAWER', params: { type: 0, id: 'c 1' } },
      { name: 'CHARACTER_STACK', state: { routes } },
    ]);
  });

  it('leaves out what only the memory knows, and reads only what the screens take', () => {
    const formula = { name: 'FORMULA_FIELD', params: { fieldId: 'f' } };
    const state = { index: 1, routes: [CHARACTER, formula] };
    const path = '/character?campaignId=c%201&characterId=007';
    // FORMULA_FIELD ends the list of writable screens, which leaves CHARACTER alone, and as the
    // stack's first it is written without a screen parameter.
    expect(getPathFromState(inMiddle({ name: 'CHARACTER_STACK', state }), config)).toBe(path);
    // SETTINGS is not held by CHARACTER_STACK, so the first screen opens instead. The strict
    // comparison also shows that onSelect, which no reader takes, is not passed down from the
    // stack's route.
    expect(getFront(read(`${path}&screen=SETTINGS&onSelect=x`))).toEqual(CHARACTER);
  });
});
