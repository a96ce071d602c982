import { StackActions, useNavigation as useLibraryNavigation } from '@react-navigation/native';
import type { StackNavigationProp } from '@react-navigation/stack';
import { useMemo } from 'react';
import type { RouteParams } from './routes';

export type Navigation = StackNavigationProp<RouteParams>;

/**
 * Opens, replaces and leaves screens, from any room. A misspelt route or parameter does not compile. `goBack` and `replace`
 * take away the screen that calls them and no other: its user may be elsewhere by the time a server has answered.
 */
export const useNavigation = (): Navigation => {
  const navigation = useLibraryNavigation<Navigation>();
  return useMemo(
    () =>
      Object.assign({}, navigation, {
        goBack: () => {
          if (navigation.isFocused()) navigation.goBack();
        },
        replace: (...route: Parameters<typeof StackActions.replace>) =>
          navigation.dispatch({ ...StackActions.replace(...route), target: navigation.getState().key }),
      }),
    [navigation],
  );
};
