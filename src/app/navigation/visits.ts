import type {
  DrawerNavigationState,
  NavigationAction,
  NavigationRoute,
  ParamListBase,
  PartialState,
  Router,
  StackNavigationState,
} from '@react-navigation/native';
import { isWeb } from '../../core/env';

type State = StackNavigationState<ParamListBase>;

/**
 * Navigators write the browser's history by how much longer their own has become. Where it is one longer, going back closes
 * a screen; where it is two, the state of that time comes again.
 */
const STEP = 2;

const getChat = ({ routes }: State) => {
  const { type, id } = (routes[0]?.params ?? {}) as { type?: number; id?: string };
  return `${type}/${id}`;
};

const getLength = ({ history, routes }: State) => history?.length ?? routes.length;

const count = <Next extends State | PartialState<State> | null>(state: State, next: Next, isStep = false) => {
  if (next === state || next?.stale !== false) return next;
  const length =
    isStep || getChat(state) !== getChat(next)
      ? getLength(state) + STEP
      : getLength(state) - state.routes.length + next.routes.length;
  return length === next.routes.length ? next : { ...next, history: Array<null>(length).fill(null) };
};

/**
 * A chat takes the place of the one before, and only its route's parameters change; what a popup opens below itself closes
 * the popup. To the browser's arrows both are steps all the same.
 */
export const countVisits = <Action extends NavigationAction>(
  router: Router<State, Action>,
): Partial<Router<State, Action>> =>
  isWeb
    ? {
        getStateForAction: (state, ...rest) => count(state, router.getStateForAction(state, ...rest)),
        getStateForRouteFocus: (state, key) => {
          const next = router.getStateForRouteFocus(state, key);
          return count<State>(state, next, next.routes.length < state.routes.length);
        },
      }
    : {};

type DrawerState = DrawerNavigationState<ParamListBase>;
export type DrawerRouter<Action extends NavigationAction> = Router<DrawerState, Action>;
type Visit = DrawerState['history'][number] & { left?: NavigationRoute<ParamListBase, string> };

/**
 * A drawer has each of its screens once, and the browser's arrows lead to each visit: what it showed when it was left is
 * kept with the visit, and comes again.
 */
export const restoreVisits = <Action extends NavigationAction>(
  router: DrawerRouter<Action>,
): DrawerRouter<Action> => {
  if (!isWeb) return router;
  const keep = (state: DrawerState, next: DrawerState): DrawerState => {
    const left = state.routes[state.index];
    if (!left || next.index === state.index) return next;
    const last = next.history.findLastIndex(visit => visit.type === 'route' && visit.key === left.key);
    return { ...next, history: next.history.map((visit, i) => (i === last ? { ...visit, left } : visit)) };
  };
  const restore = (next: DrawerState): DrawerState => {
    const visit: Visit | undefined = next.history.at(-1);
    const left = visit?.left;
    return left
      ? { ...next, routes: next.routes.map(route => (route.key === left.key ? left : route)) }
      : next;
  };
  return {
    ...router,
    getStateForAction: (state, action, options) => {
      const next = router.getStateForAction(state, action, options);
      if (next?.stale !== false || next.index === state.index) return next;
      return action.type === 'GO_BACK' ? restore(next) : keep(state, next);
    },
    getStateForRouteFocus: (state, key) => keep(state, router.getStateForRouteFocus(state, key)),
  };
};
