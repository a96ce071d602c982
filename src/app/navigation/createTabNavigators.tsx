import {
  createNavigatorFactory,
  type ParamListBase,
  type TabActionHelpers,
  type TabNavigationState,
  TabRouter,
  type TabRouterOptions,
  useNavigationBuilder,
} from '@react-navigation/native';
import { Children, type ComponentType, isValidElement, type ReactNode } from 'react';
import { useTheme } from '../../ui/theme/ThemeProvider';
import { guardRouter } from './guardedRouter';
import { getEvaluatedScreenProps, type ScreenProps } from './screenOptions';
import { BottomTabView, type TabOptions, type TabViewProps, TopTabView } from './TabViews';

interface Props extends Pick<TabRouterOptions, 'initialRouteName' | 'backBehavior'> {
  children: ReactNode;
  screenOptions?: TabOptions;
}

const createBaseNavigator = (TabView: ComponentType<TabViewProps>, displayName: string) => {
  function BaseTabNavigator(props: Props) {
    const { state, descriptors, navigation, render } = useNavigationBuilder<
      TabNavigationState<ParamListBase>,
      TabRouterOptions,
      TabActionHelpers<ParamListBase>,
      TabOptions,
      Record<string, never>
    >(createRouter, props);
    return render(<TabView state={state} descriptors={descriptors} navigation={navigation} />);
  }
  BaseTabNavigator.displayName = displayName;
  return BaseTabNavigator;
};
const createRouter = (options: TabRouterOptions) => guardRouter(TabRouter(options));

const BaseBottomTabNavigator = createBaseNavigator(BottomTabView, 'BaseBottomTabNavigator');
const BaseMaterialTopTabNavigator = createBaseNavigator(TopTabView, 'BaseMaterialTopTabNavigator');

const LibraryScreen = createNavigatorFactory(BaseBottomTabNavigator)().Screen as ComponentType<object>;
const Screen: ComponentType<ScreenProps<TabOptions>> = () => null;

/** Passes the declared screens on with their options in the order of all navigators. */
const createTabNavigator = (Base: ComponentType<Props>) => () => ({
  Screen,
  Navigator: function TabNavigator({ children, screenOptions, ...rest }: Props) {
    const theme = useTheme();
    return (
      <Base {...rest} screenOptions={screenOptions}>
        {Children.toArray(children).map(
          child =>
            isValidElement<ScreenProps<TabOptions>>(child) && (
              <LibraryScreen
                key={child.key}
                {...getEvaluatedScreenProps(child.props, screenOptions, undefined, theme)}
              />
            ),
        )}
      </Base>
    );
  },
});

// Not among what `index.ts` gives: they come with the screen that has tabs.
export const createBottomTabNavigator = createTabNavigator(BaseBottomTabNavigator);
export const createMaterialTopTabNavigator = createTabNavigator(BaseMaterialTopTabNavigator);
