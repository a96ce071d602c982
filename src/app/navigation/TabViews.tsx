import {
  getHeaderTitle,
  Header,
  type HeaderOptions,
  SafeAreaProviderCompat,
  Screen,
} from '@react-navigation/elements';
import {
  CommonActions,
  type NavigationHelpers,
  type NavigationProp,
  type ParamListBase,
  type RouteProp,
  type TabNavigationState,
} from '@react-navigation/native';
import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BadgeCounter } from '../../ui/kit/BadgeCounter';
import { Icon } from '../../ui/kit/Icon';
import { moveFocusWithArrows } from '../../ui/kit/keys';
import { Tabs } from '../../ui/kit/Tabs';
import { Text } from '../../ui/kit/Text';
import { TouchableOpacity } from '../../ui/kit/Touchable';
import { View } from '../../ui/kit/View';
import { useTheme } from '../../ui/theme/ThemeProvider';
import { HeaderTitle } from './header/HeaderTitle';
import type { HeaderLevel } from './screenOptions';

export interface TabOptions extends HeaderOptions {
  title?: string;
  headerShown?: boolean;
  headerLevel?: HeaderLevel;
  /** In place of the title. */
  tabBarLabel?: string;
  /** Of the kit. */
  tabBarIcon?: string;
  tabBarBadge?: number;
}

export interface TabViewProps {
  state: TabNavigationState<ParamListBase>;
  navigation: NavigationHelpers<ParamListBase>;
  descriptors: Record<
    string,
    {
      options: TabOptions;
      route: RouteProp<ParamListBase>;
      navigation: NavigationProp<ParamListBase>;
      render: () => ReactNode;
    }
  >;
}

const useTabs = ({ state, navigation, descriptors }: TabViewProps) => ({
  tabs: state.routes.flatMap(({ key, name }, index) => {
    const tab = descriptors[key];
    return tab ? { ...tab, key, name, isFocused: index === state.index } : [];
  }),
  open: (index: number) => {
    const route = state.routes[index];
    if (route && index !== state.index)
      navigation.dispatch({ ...CommonActions.navigate(route), target: state.key });
  },
});

const getLabel = ({ tabBarLabel, title }: TabOptions, name: string) => tabBarLabel ?? title ?? name;

const HEADER: HeaderOptions = {
  headerTitle: ({ children }) => <HeaderTitle>{children}</HeaderTitle>,
  headerTitleAlign: 'center',
};

/** Each screen below its own header, above a bar; one that was seen stays as it was left. */
export function BottomTabView(props: TabViewProps) {
  const theme = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { tabs, open } = useTabs(props);
  const front = tabs.find(tab => tab.isFocused)?.key;
  const [seen, setSeen] = useState([front]);
  if (!seen.includes(front)) setSeen([...seen, front]);
  return (
    <SafeAreaProviderCompat>
      {tabs.map(
        ({ key, name, isFocused, options, route, navigation, render }) =>
          seen.includes(key) && (
            <Screen
              key={key}
              focused={isFocused}
              route={route}
              navigation={navigation}
              headerShown={options.headerShown}
              header={<Header {...HEADER} {...options} title={getHeaderTitle(options, name)} />}
              style={!isFocused && layout.hidden}
            >
              {render()}
            </Screen>
          ),
      )}
      <View row level="1" role="tablist" pb={bottom} {...moveFocusWithArrows}>
        {tabs.map(({ key, name, isFocused, options }, index) => {
          const color = isFocused ? theme.textPrimaryColor : theme.textHintColor;
          return (
            <TouchableOpacity
              key={key}
              role="tab"
              aria-selected={isFocused}
              onPress={() => open(index)}
              style={layout.tab}
            >
              {!!options.tabBarIcon && <Icon name={options.tabBarIcon} fill={color} />}
              <Text category="c2" color={color}>
                {getLabel(options, name)}
              </Text>
              <BadgeCounter counter={options.tabBarBadge} max={99} style={layout.badge} />
            </TouchableOpacity>
          );
        })}
      </View>
    </SafeAreaProviderCompat>
  );
}

/** A row of tabs above pages that can be swiped. */
export function TopTabView(props: TabViewProps) {
  const { tabs, open } = useTabs(props);
  const buttons = tabs.map(({ name, options }) => ({
    title: getLabel(options, name),
    badgeText: options.tabBarBadge ? String(options.tabBarBadge) : undefined,
  }));
  return (
    <View flex level="1">
      <Tabs tabButtons={buttons} selectedIndex={props.state.index} onTabChange={open}>
        {tabs.map(({ key, render }) => (
          <View key={key} flex>
            {render()}
          </View>
        ))}
      </Tabs>
    </View>
  );
}

const layout = StyleSheet.create({
  hidden: { display: 'none' },
  tab: { flex: 1, alignItems: 'center', justifyContent: 'center', minHeight: 52, paddingVertical: 6 },
  badge: { position: 'absolute', top: 2, left: '55%' },
});
