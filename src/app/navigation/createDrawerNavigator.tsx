import {
  createDrawerNavigator as createLibraryNavigator,
  type DrawerContentComponentProps,
  type DrawerNavigationOptions,
  type DrawerNavigatorProps,
  useDrawerStatus,
} from '@react-navigation/drawer';
import type { NavigationAction } from '@react-navigation/native';
import {
  Children,
  type ComponentType,
  isValidElement,
  type ReactNode,
  type Ref,
  useDeferredValue,
  useEffect,
  useMemo,
  useRef,
} from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';
import { isWeb } from '../../core/env';
import { useTranslation } from '../../i18n';
import { layers } from '../../platform/layers';
import { useTheme } from '../../ui/theme/ThemeProvider';
import { CLIPPED } from './cards/shared';
import { DrawerIconContext } from './drawerIcon';
import { guardRouter } from './guardedRouter';
import { getEvaluatedScreenProps, type HeaderLevel, type ScreenProps } from './screenOptions';
import { type DrawerRouter, restoreVisits } from './visits';

const Library = createLibraryNavigator();
const LibraryScreen = Library.Screen as ComponentType<object>;

type Options = DrawerNavigationOptions & { headerLevel?: HeaderLevel };

interface Props extends Omit<DrawerNavigatorProps, 'children' | 'screenOptions'> {
  children: ReactNode;
  screenOptions?: Options;
  /** The icon of the button that opens it. */
  drawerIcon?: string;
  /** What the drawer is beside the screens, for those who find their way by ear. */
  drawerRole: 'navigation' | 'complementary';
  drawerLabel?: string;
  isDrawerCovered?: boolean;
}

const createRouter = <Action extends NavigationAction>(router: DrawerRouter<Action>) =>
  guardRouter(restoreVisits(router));

const Screen: ComponentType<ScreenProps<Options>> = () => null;

/** The shared types lack `inert`, which browsers know. */
function Part({ isShut, style, ...rest }: ViewProps & { isShut: boolean; ref?: Ref<View> }) {
  const shut: object = { inert: isShut };
  return <View {...rest} {...shut} style={[styles.part, style]} />;
}

interface PartProps extends ViewProps {
  isPermanent: boolean;
  isCovered?: boolean;
  close: () => void;
}

/** Closed or covered, it takes no focus; it takes it on opening, and gives it back. */
function DrawerPart({ isPermanent, isCovered, close, children, ...rest }: PartProps) {
  const hasOpened = useDrawerStatus() === 'open';
  // A screen that opens is drawn before what lies behind its edge.
  const isDue = useDeferredValue(true, false) || isPermanent || hasOpened;
  const isOpen = hasOpened && !isPermanent;
  const ref = useRef<View>(null);
  // While drawing: what is covered loses it.
  // oxlint-disable-next-line react/exhaustive-deps -- anew whenever it opens or closes
  const goBack = useMemo(layers.keepFocus, [isOpen]);
  useEffect(() => {
    // The window has grown around it: it covers nothing any more, and nobody could close it.
    if (hasOpened && isPermanent) close();
    // oxlint-disable-next-line react/exhaustive-deps -- `close` is new at each drawing
  }, [hasOpened, isPermanent]);
  useEffect(() => {
    if (!isOpen) return undefined;
    layers.enter(ref.current);
    return goBack;
  }, [isOpen, goBack]);
  return (
    <Part
      {...rest}
      ref={ref}
      isShut={isPermanent ? !!isCovered : !isOpen}
      // Else what is too wide for it lies over the screen while it is closed.
      style={!isPermanent && CLIPPED_IN_BROWSERS}
    >
      {isDue && children}
    </Part>
  );
}

/** An open drawer covers the screen, which takes no focus then. */
function Screened({ isPermanent, children }: { isPermanent: boolean; children: ReactNode }) {
  return (
    <Part isShut={useDrawerStatus() === 'open' && !isPermanent} style={CLIPPED_IN_BROWSERS}>
      {children}
    </Part>
  );
}

function DrawerNavigator({
  children,
  screenOptions,
  screenLayout,
  drawerIcon,
  drawerRole,
  drawerLabel,
  isDrawerCovered,
  drawerContent,
  ...rest
}: Props) {
  const theme = useTheme();
  const { t } = useTranslation();
  const isPermanent = screenOptions?.drawerType === 'permanent';
  const drawDrawer = (props: DrawerContentComponentProps) => {
    const content = drawerContent?.(props);
    return (
      !!content && (
        <DrawerPart
          isPermanent={isPermanent}
          isCovered={isDrawerCovered}
          close={props.navigation.closeDrawer}
          role={drawerRole}
          aria-label={drawerLabel}
        >
          {content}
        </DrawerPart>
      )
    );
  };
  return (
    <DrawerIconContext.Provider value={drawerIcon}>
      <View style={[styles.frame, CLIPPED_IN_BROWSERS]}>
        <Library.Navigator
          {...rest}
          UNSTABLE_router={createRouter}
          screenLayout={props => (
            <Screened isPermanent={isPermanent}>
              {screenLayout ? screenLayout(props) : props.children}
            </Screened>
          )}
          screenOptions={{ overlayAccessibilityLabel: t('client:template.header.close'), ...screenOptions }}
          drawerContent={drawDrawer}
        >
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
      </View>
    </DrawerIconContext.Provider>
  );
}

export const createDrawerNavigator = () => ({ Screen, Navigator: DrawerNavigator });

/** A closed drawer would come in when something in it is brought into view. Phones scroll nothing by themselves. */
const CLIPPED_IN_BROWSERS = isWeb && CLIPPED;

const styles = StyleSheet.create({ frame: { flex: 1 }, part: { flex: 1, outlineWidth: 0 } });
