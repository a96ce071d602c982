import {
  createDrawerNavigator as createLibraryNavigator,
  type DrawerNavigationOptions,
  type DrawerNavigatorProps,
} from '@react-navigation/drawer';
import { Children, type ComponentType, isValidElement, type ReactNode } from 'react';
import { useTheme } from '../../ui/theme/ThemeProvider';
import { DrawerIconContext } from './drawerIcon';
import { getEvaluatedScreenProps, type HeaderLevel, type ScreenProps } from './screenOptions';

const Library = createLibraryNavigator();
const LibraryScreen = Library.Screen as ComponentType<object>;

type Options = DrawerNavigationOptions & { headerLevel?: HeaderLevel };

interface Props extends Omit<DrawerNavigatorProps, 'children' | 'screenOptions'> {
  children: ReactNode;
  screenOptions?: Options;
  /** The icon of the button that opens it. */
  drawerIcon?: string;
}

const Screen: ComponentType<ScreenProps<Options>> = () => null;

function DrawerNavigator({ children, screenOptions, drawerIcon, ...rest }: Props) {
  const theme = useTheme();
  return (
    <DrawerIconContext.Provider value={drawerIcon}>
      <Library.Navigator {...rest} screenOptions={screenOptions}>
        {Children.toArray(children).map(
          child =>
            isValidElement<ScreenProps<Options>>(child) && (
              <LibraryScreen
                key={child.key}
                {...getEvaluatedScreenProps(child.props, screenOptions, undefined, theme)}
              />
            ),
        )}
      </Library.Navigator>
    </DrawerIconContext.Provider>
  );
}

export const createDrawerNavigator = () => ({ Screen, Navigator: DrawerNavigator });
