import {
  type LinkingOptions,
  type ParamListBase,
  getStateFromPath as parsePath,
  getPathFromState as writePath,
} from '@react-navigation/native';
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
const APP_ONLY_PATHS = [TEMPLATE_ROUTE_LOADING_PATH, TEMPLATE_ROUTE_UPDATER_PATH].map(path => `/${path}`);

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

/**
 * The state that a path opens. Every route sees its own parameters first, then those of the routes around it, then those
 * of the routes inside it: a chat's drawer reads which chat it stands beside.
 */
export const getStateFromPath = (path: string, options: Options): RouteState | undefined => {
  const parsed = parsePath(APP_ONLY_PATHS.includes(path) ? '/' : path, options as LibraryOptions);
  return parsed && propagateChildParams(propagateParentParams(parsed))[0];
};

// Writing

/** A route keeps how its nested screen was opened; a reload would hand that to the screen as text. */
const NAVIGATION_PARAMS = new Set(['screen', 'params', 'initial', 'state', 'pop']);

const getWritableParams = (params: object = {}) =>
  Object.fromEntries(
    Object.entries(params).filter(
      ([name, value]) => !NAVIGATION_PARAMS.has(name) && value !== null && typeof value !== 'object',
    ),
  );

/** The routes in front, as deep as the configuration names them. */
const hideNotMapped = (state: RouteState, { screens }: LinkingEntry): RouteState | undefined => {
  const route = getFocusedRoute(state);
  const entry = route && screens?.[route.name];
  if (!entry) return undefined;
  const nested = route.state && hideNotMapped(route.state, typeof entry === 'string' ? {} : entry);
  return { routes: [{ name: route.name, params: getWritableParams(route.params), state: nested }] };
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
