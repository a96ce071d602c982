import {
  type LinkingOptions,
  type ParamListBase,
  getStateFromPath as parsePath,
  getPathFromState as writePath,
} from '@react-navigation/native';
import { CHAT_TYPES } from '../../core/chatEnums';
import { getReaders, NAVIGATORS, type NavigatorName, PASSING_SCREENS } from '../../core/routes';
import {
  LINKING,
  LINKING_OPTIONS,
  TEMPLATE_ROUTE_LOADING_PATH,
  TEMPLATE_ROUTE_UPDATER_PATH,
} from './linking';
import type { LinkingEntry } from './routes';

/** One navigator's level, as a path gives it or as the container reports it. */
export interface RouteState {
  readonly index?: number;
  readonly routes: readonly Route[];
}

interface Route {
  readonly name: string;
  readonly params?: object;
  readonly state?: RouteState;
}

type Options = Pick<LinkingEntry, 'screens' | 'initialRouteName'>;
type LibraryOptions = Parameters<typeof parsePath<ParamListBase>>[1];

const getFocusedRoute = ({ routes, index = routes.length - 1 }: RouteState) => routes[index];

// Reading

/** These screens replace the running app; an address must never open them. */
const APP_ONLY = new RegExp(`^/*(${TEMPLATE_ROUTE_LOADING_PATH}|${TEMPLATE_ROUTE_UPDATER_PATH})/*([?#]|$)`);

const propagateParentParams = (state: RouteState, inherited: object = {}): RouteState => ({
  ...state,
  routes: state.routes.map(route => {
    const params = { ...inherited, ...route.params };
    return { ...route, params, ...(route.state && { state: propagateParentParams(route.state, params) }) };
  }),
});

/** Gives the level with the parameters of deeper routes added to each route, and all that it holds. */
const propagateChildParams = (state: RouteState): [RouteState, object] => {
  let collected = {};
  const routes = state.routes.map(route => {
    const [nested, found] = route.state ? propagateChildParams(route.state) : [undefined, undefined];
    const params = { ...found, ...route.params };
    collected = { ...collected, ...params };
    return { ...route, params, ...(nested && { state: nested }) };
  });
  return [{ ...state, routes }, collected];
};

/** The screens that lie open in a stack, where the first is not alone. */
const OPEN_SCREENS = 'screen';

const getHeldNames = (name: string): readonly string[] | undefined =>
  Object.hasOwn(NAVIGATORS, name) ? NAVIGATORS[name as NavigatorName] : undefined;

/** The screen with what it takes of the parameters; none where something is missing that it can't do without. */
const readScreen = (name: string, given: Readonly<Record<string, unknown>>): Route[] => {
  const params: Record<string, unknown> = {};
  for (const [param, { read, isOptional }] of Object.entries(getReaders(name) ?? {})) {
    const word = given[param];
    // One that is given twice comes as a list.
    const value = typeof word === 'string' || typeof word === 'number' ? read(String(word)) : undefined;
    if (value !== undefined) params[param] = value;
    else if (!isOptional) return [];
  }
  return [{ name, params }];
};

/** What opens from a campaign's chat lies above it again, so that back leads there. */
const putChatBelow = (state: RouteState): RouteState => {
  const { campaignId } = (state.routes[0]?.params ?? {}) as { campaignId?: unknown };
  const [chat] = readScreen('CHAT', { type: CHAT_TYPES.CAMPAIGN, id: campaignId });
  if (!chat) return state;
  const stack = { name: 'CHAT_STACK', state: { routes: [chat] } };
  return {
    routes: [{ name: 'CHAT_DRAWER', params: chat.params, state: { routes: [stack] } }, ...state.routes],
  };
};

/** The screens that a stack's address asks for: they lie above one another. Without a known one it is the first. */
const readStack = (held: readonly string[], given: Readonly<Record<string, unknown>>) => {
  const asked = ([given[OPEN_SCREENS]].flat() as string[]).filter(
    name => held.includes(name) && getReaders(name) && !PASSING_SCREENS.has(name),
  );
  return (asked.length > 0 ? asked : held.slice(0, 1)).flatMap(name => readScreen(name, given));
};

/** What the address asks for, inside the route; nothing where that can't be shown. */
const openRoute = (route: Route): Route[] => {
  const { name, params = {}, state } = route;
  if (state) {
    const inner = openScreens(name === 'MIDDLE_STACK' ? putChatBelow(state) : state);
    return inner.routes.length > 0 ? [{ ...route, state: inner }] : [];
  }
  const given = params as Record<string, unknown>;
  if (getReaders(name)) return readScreen(name, given);
  const held = getHeldNames(name);
  if (!held) return [route];
  const routes = readStack(held, given);
  if (routes.length === 0) return [];
  return [Object.keys(given).length > 0 ? { name, state: { routes } } : { name }];
};

/**
 * Hands what stands behind the question mark to the screens that take it, inside the last route of the path. What lies
 * below opens in place of a screen that lacks what it needs.
 */
const openScreens = (state: RouteState): RouteState => ({
  ...state,
  routes: [...state.routes.slice(0, -1), ...state.routes.slice(-1).flatMap(openRoute)],
});

/**
 * The state that a path opens. Every route sees its own parameters first, then those of the routes around it, then those
 * of the routes inside it: a chat's drawer reads which chat it stands beside.
 */
export const getStateFromPath = (path: string, options: Options): RouteState | undefined => {
  const parsed = parsePath(APP_ONLY.test(path) ? '/' : path, options as LibraryOptions);
  return parsed && propagateChildParams(propagateParentParams(openScreens(parsed)))[0];
};

// Writing

/** What the screen takes, as far as it has been given; a reload finds it in the address. */
const getWritableParams = ({ name, params = {} }: Route) => {
  const readers = PASSING_SCREENS.has(name) ? undefined : getReaders(name);
  return Object.fromEntries(Object.entries(params).filter(([param]) => readers && param in readers));
};

/** For a stack that has one address for all its screens: which are open, and what they show. */
const getInnerParams = ({ name, state }: Route) => {
  const routes = state?.routes ?? [];
  const end = routes.findIndex(route => PASSING_SCREENS.has(route.name) || !getReaders(route.name));
  const open = end < 0 ? routes : routes.slice(0, end);
  const names = open.map(route => route.name);
  const isFirst = names.join() === getHeldNames(name)?.[0];
  return Object.assign({}, ...open.map(getWritableParams), !isFirst && { [OPEN_SCREENS]: names }) as object;
};

/** The routes in front, as deep as the configuration names them. */
const hideNotMapped = (state: RouteState, { screens }: LinkingEntry): RouteState | undefined => {
  const route = getFocusedRoute(state);
  const entry = route && screens?.[route.name];
  if (!entry) return undefined;
  const nested = route.state && hideNotMapped(route.state, typeof entry === 'string' ? {} : entry);
  const params = nested ? {} : { ...getWritableParams(route), ...getInnerParams(route) };
  return { routes: [{ name: route.name, params, state: nested }] };
};

export const getPathFromState = (state: RouteState | undefined, options: Options) =>
  state
    ? writePath(
        (hideNotMapped(state, options) ?? state) as Parameters<typeof writePath>[0],
        options as LibraryOptions,
      )
    : '';

const linking = {
  ...LINKING,
  ...(LINKING_OPTIONS.hideNotMapped && { getPathFromState }),
  getStateFromPath,
} as LinkingOptions<ParamListBase>;

export const useLinkingConfig = () => linking;
