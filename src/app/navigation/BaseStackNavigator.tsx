/*
 * A stack navigator put together from React Navigation's own parts. Its router changes how
 * `navigate` treats a screen that is already in the stack, and passes through `guardRouter`. The
 * builder turns the routes into descriptors, each screen wrapped by `screenLayout`, and
 * `StackView` draws them inside `ScreenNodes`, which hands down what `useFrontScreen` returns.
 */
import {
  type ParamListBase,
  type Router,
  type StackActionHelpers,
  type StackNavigationState,
  StackRouter,
  type StackRouterOptions,
  useLocale,
  useNavigationBuilder,
} from '@react-navigation/native';
import {
  type StackNavigationEventMap,
  type StackNavigationOptions,
  type StackNavigatorProps,
  StackView,
} from '@react-navigation/stack';
import type { ReactNode } from 'react';
import { PageBoundary } from '../../ui/data-handler/PageBoundary';
import { checkIsPanel } from './cards/panel';
import { ScreenNodes, useFrontScreen } from './frontScreen';
import { guardRouter } from './guardedRouter';
import { OpeningScreen } from './OpeningScreen';

type State = StackNavigationState<ParamListBase>;
type Actions = Parameters<ReturnType<typeof StackRouter>['getStateForAction']>[1];

/**
 * Navigating to a screen that lies deeper in the stack returns to it with the new parameters: a chat opened from above a
 * chat must not leave two of them. Who wants another one pushes it.
 */
const createRouter = (options: StackRouterOptions): Router<State, Actions> => {
  const router = StackRouter(options);
  return guardRouter({
    ...router,
    // Only a `pop` that was left out is filled in, so a caller's `pop: false` still counts. The
    // action is copied, not changed, and all others reach the stack router as they came.
    getStateForAction: (state, action, config) =>
      router.getStateForAction(
        state,
        action.type === 'NAVIGATE' && action.payload.pop === undefined
          ? { ...action, payload: { ...action.payload, pop: true } }
          : action,
        config,
      ),
  });
};

interface Layout {
  route: { key: string; params?: object };
  options: StackNavigationOptions;
  children: ReactNode;
}

/**
 * `PageBoundary` lies inside `OpeningScreen` and is given the route's parameters. Any
 * `presentation` in the options makes the screen a dialog here.
 */
const screenLayout = ({ route, options, children }: Layout) => (
  <OpeningScreen routeKey={route.key} isDialog={!!options.presentation}>
    <PageBoundary of={route.params}>{children}</PageBoundary>
  </OpeningScreen>
);

export function BaseStackNavigator({ detachInactiveScreens, ...builderProps }: StackNavigatorProps) {
  const { direction } = useLocale();
  // `builderProps` come last, so a navigator with a `screenLayout` of its own replaces the one
  // above and loses both wrappers.
  const { state, describe, descriptors, navigation, render } = useNavigationBuilder<
    State,
    StackRouterOptions,
    StackActionHelpers<ParamListBase>,
    StackNavigationOptions,
    StackNavigationEventMap
  >(createRouter, { screenLayout, ...builderProps });
  const keys = state.routes.map(route => route.key);
  // The empty key stands in when there is no last route: it finds no descriptor, and
  // `checkIsPanel` gets undefined.
  const isPanel = (key = '') => checkIsPanel(descriptors[key]?.options);
  // The second list is filled only while a panel is on top, and then names the screens that are
  // not panels: for a screen with two panels above it, just that screen.
  const nodes = useFrontScreen(keys, isPanel(keys.at(-1)) ? keys.filter(key => !isPanel(key)) : []);
  return render(
    <ScreenNodes value={nodes}>
      <StackView
        detachInactiveScreens={detachInactiveScreens}
        direction={direction}
        state={state}
        describe={describe}
        descriptors={descriptors}
        navigation={navigation}
      />
    </ScreenNodes>,
  );
}
BaseStackNavigator.displayName = 'BaseStackNavigator';
