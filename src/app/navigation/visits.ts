import type {
  NavigationAction,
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

const count = <Next extends State | PartialState<State> | null>(state: State, next: Next) => {
  if (next?.stale !== false) return next;
  const visits =
    (state.history?.length ?? state.routes.length) -
    state.routes.length +
    (getChat(state) === getChat(next) ? 0 : STEP);
  return visits ? { ...next, history: Array<null>(visits + next.routes.length).fill(null) } : next;
};

/**
 * A chat takes the place of the one before, and only its route's parameters change. To the browser's arrows it is a step all
 * the same.
 */
export const countVisits = <Action extends NavigationAction>(
  router: Router<State, Action>,
): Partial<Router<State, Action>> =>
  isWeb
    ? {
        getStateForAction: (state, ...rest) => count(state, router.getStateForAction(state, ...rest)),
        getStateForRouteFocus: (state, key) => count<State>(state, router.getStateForRouteFocus(state, key)),
      }
    : {};
