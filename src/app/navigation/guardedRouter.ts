import type {
  NavigationAction,
  NavigationRoute,
  NavigationState,
  ParamListBase,
  Router,
} from '@react-navigation/native';
import { isWeb } from '../../core/env';
import { navigationRef } from './container';
import { findUnsaved } from './unsavedChanges';

// What every navigator of ours minds, beside the library's own rules.

type Route = NavigationRoute<ParamListBase, string>;
interface Target {
  name?: string;
  screen?: string;
  params?: Target;
}

/** Whether a route or a navigator lies in the level. */
const holds = (level: NavigationState | undefined, key: string): boolean =>
  !!level && (level.key === key || level.routes.some(route => leadsTo(route, key)));
const leadsTo = (route: Route, key: string) =>
  route.key === key || holds(route.state as NavigationState | undefined, key);

const getInner = (route?: Route) => route?.state as NavigationState | undefined;
const isInFront = (level: NavigationState | undefined, key: string): boolean =>
  !!level && (level.key === key || isInFront(getInner(level.routes[level.index]), key));

/** Another place of the menu opens, and the chat stays behind with what lies above it: nobody would look for it there. */
const leavesPlace = ({ type, index, routes }: NavigationState, key: string, name?: string) => {
  const next = routes.findIndex(route => route.name === name);
  const held = routes.findIndex(route => leadsTo(route, key));
  return type === 'drawer' && next >= 0 && next !== index && held === index;
};

/** Opening a screen inside a navigator that is open already takes away what lies above it. */
const coversInside = (level: NavigationState | undefined, key: string, target?: Target): boolean => {
  if (!level || !target?.screen) return false;
  if (leavesPlace(level, key, target.screen)) return true;
  const kept = level.routes.findLastIndex(route => route.name === target.screen);
  const held = level.routes.findIndex(route => leadsTo(route, key));
  if (kept === held) return coversInside(getInner(level.routes[held]), key, target.params);
  return level.type === 'stack' && kept >= 0 && kept < held;
};

/**
 * Whether a screen goes when a navigator opens the target, without the library asking it: it asks only the screens of that
 * one navigator, and not those that lie above it or deeper in it.
 */
const dropsUnasked = (level: NavigationState, key: string, navigator: string, target: Target): boolean => {
  const held = level.routes.findIndex(route => leadsTo(route, key));
  const route = level.routes[held];
  if (!route) return false;
  if (level.key === navigator)
    return (
      leavesPlace(level, key, target.name) ||
      (route.name === target.name && coversInside(getInner(route), key, target.params))
    );
  const front = level.routes.findIndex(other => holds(getInner(other), navigator));
  const inner = getInner(route);
  if (front === held) return !!inner && dropsUnasked(inner, key, navigator, target);
  return level.type === 'stack' && held > front;
};

const heldBack = new WeakSet<NavigationAction>();

/** Whether the user is asked first about a screen that it would take away. */
export const checkIsHeldBack = (action: NavigationAction) => heldBack.has(action);

/** Escape is meant for a dialog, but the library closes the drawer below it as well. */
const isBelowDialog = () => isWeb && !!document.querySelector('[aria-modal=true]');

const BACK = new Set(['GO_BACK', 'POP', 'POP_TO_TOP']);

export const guardRouter = <State extends NavigationState, Action extends NavigationAction>(
  router: Router<State, Action>,
): Router<State, Action> => ({
  ...router,
  getStateForAction: (state, action, options) => {
    if (action.type === 'CLOSE_DRAWER' && isBelowDialog()) return state;
    const root = navigationRef.current?.getRootState();
    // An action that nobody takes goes to every navigator, also to hidden ones. Back is meant for what is seen, or for the
    // screen that calls it.
    if (root && BACK.has(action.type) && !isInFront(root, state.key) && !holds(state, action.source ?? ''))
      return null;
    if (root && action.type === 'NAVIGATE') {
      const unsaved = findUnsaved(key => dropsUnasked(root, key, state.key, action.payload as Target));
      if (unsaved) {
        heldBack.add(action);
        unsaved.ask({ ...action, target: state.key });
        return state;
      }
    }
    return router.getStateForAction(state, action, options);
  },
  shouldActionChangeFocus: action => !heldBack.has(action) && router.shouldActionChangeFocus(action),
});
