/*
 * Shows bottom tabs with a set of top tabs nested in the third one. Every leaf screen has a text
 * field, so that one can type, change tabs and see whether the note is still there.
 */
import { NavigationContainer } from '@react-navigation/native';
import { useNavigationTheme } from '../app/navigation/container';
import {
  createBottomTabNavigator,
  createMaterialTopTabNavigator,
} from '../app/navigation/createTabNavigators';
import { Input, Screen, Text } from '../ui/kit';

const Bottom = createBottomTabNavigator();
const Top = createMaterialTopTabNavigator();

/**
 * Each call makes a new component type, so it must run outside of render: a type made anew per
 * render would remount the screen and lose the typed note.
 */
const show = (text: string) =>
  function Shown() {
    return (
      <Screen padded>
        <Text mb={12}>{text}</Text>
        <Input accessibilityLabel={`Note about ${text}`} placeholder="Stays when the tab changes" />
      </Screen>
    );
  };
/**
 * Names and texts are matched by position. Map here hides the built-in Map for the whole module.
 */
const [Chats, People, Map, Log] = ['the chats', 'the people', 'the map', 'the log'].map(show);

/**
 * Its route hides the outer header, and the top tabs take that place.
 */
const World = () => (
  <Top.Navigator>
    <Top.Screen name="Map" component={Map} />
    <Top.Screen name="Log" component={Log} options={{ tabBarBadge: 3 }} />
  </Top.Navigator>
);

/**
 * Ties this page's path to Chats, the tab it opens on.
 */
const linking = { prefixes: [], config: { screens: { Chats: 'gallery/tabNavigators' } } };

export default function TabNavigators() {
  return (
    <NavigationContainer theme={useNavigationTheme()} linking={linking}>
      <Bottom.Navigator>
        <Bottom.Screen
          name="Chats"
          component={Chats}
          options={{ tabBarIcon: 'message-circle-outline', tabBarBadge: 12 }}
        />
        <Bottom.Screen
          name="People"
          component={People}
          options={{ tabBarIcon: 'people-outline', headerLevel: 3 }}
        />
        <Bottom.Screen
          name="World"
          component={World}
          options={{ tabBarIcon: 'globe-outline', headerShown: false }}
        />
      </Bottom.Navigator>
    </NavigationContainer>
  );
}
