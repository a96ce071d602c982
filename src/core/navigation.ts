import { useNavigation as useLibraryNavigation } from '@react-navigation/native';
import type { StackNavigationProp } from '@react-navigation/stack';
import type { RouteParams } from './routes';

export type Navigation = StackNavigationProp<RouteParams>;

/** Opens, replaces and leaves screens, from any room. A misspelt route or parameter does not compile. */
export const useNavigation = () => useLibraryNavigation<Navigation>();
