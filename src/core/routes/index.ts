import { NAVIGATORS } from './navigators';
import { PASSING_SCREENS, type Reader, type Readers, SCREENS } from './screens';

export { NAVIGATORS, PASSING_SCREENS, SCREENS };

const toNames = <Table extends object>(table: Table) =>
  Object.fromEntries(Object.keys(table).map(name => [name, name])) as {
    readonly [Name in keyof Table & string]: Name;
  };

/** Every route by its name. A name may be mounted by several navigators. */
export const ROUTES = { ...toNames(NAVIGATORS), ...toNames(SCREENS) };

export type ScreenName = keyof typeof SCREENS;
export type NavigatorName = keyof typeof NAVIGATORS;
export type RouteName = ScreenName | NavigatorName;

/** How a screen's parameters are read in an address; none for a navigator. */
export const getReaders = (name: string): Readers | undefined =>
  Object.hasOwn(SCREENS, name) ? SCREENS[name as ScreenName] : undefined;

// Parameters

type Value<R> = R extends Reader<infer V> ? V : never;
type Optional<R extends Readers> = { [K in keyof R]: undefined extends Value<R[K]> ? K : never }[keyof R];
type Params<R extends Readers> = { [K in Exclude<keyof R, Optional<R>>]: Value<R[K]> } & {
  [K in Optional<R>]?: Value<R[K]>;
};

/** Nothing need be given where nothing is required. */
type Given<R extends Readers> = keyof R extends never
  ? undefined
  : Params<R> | (object extends Params<R> ? undefined : never);

type ScreenParams = { [Name in ScreenName]: Given<(typeof SCREENS)[Name]> };

/** The route to open inside a navigator; `initial: false` leaves the navigator's first one below it. */
type Inner<Name extends RouteName> = {
  [N in Name]: { screen: N; initial?: boolean } & (undefined extends RouteParams[N]
    ? { params?: RouteParams[N] }
    : { params: RouteParams[N] });
}[Name];

type NavigatorParams = {
  [Name in Exclude<NavigatorName, 'CHAT_DRAWER'>]: Inner<(typeof NAVIGATORS)[Name][number]> | undefined;
} & {
  /** The campaign's details stand beside the chat. */
  CHAT_DRAWER: ScreenParams['CHAT'] & Inner<'CHAT_STACK'>;
};

/** What each route is opened with. */
export type RouteParams = ScreenParams & NavigatorParams;

/** A route with its parameters, as `navigate` takes them. */
export type Destination = {
  [Name in RouteName]: undefined extends RouteParams[Name]
    ? [name: Name, params?: RouteParams[Name]]
    : [name: Name, params: RouteParams[Name]];
}[RouteName];

/** The properties of a route's screen: `({ route }: ScreenProps<'CHARACTER'>)`. */
export interface ScreenProps<Name extends ScreenName> {
  route: { params: RouteParams[Name] };
}
