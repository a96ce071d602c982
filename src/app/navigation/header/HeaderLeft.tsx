import {
  type NavigationProp,
  type ParamListBase,
  useIsFocused,
  useNavigation,
  useNavigationState,
} from '@react-navigation/native';
import { useIsLargeScreen } from '../../../ui/kit/largeScreen';
import { useAndroidBackHandlerNative, useEscape } from '../backKeys';
import { HeaderLeftIconArrow, HeaderLeftIconBack, HeaderLeftIconMenu } from './icons';
import { useIsFirstRoute } from './useIsFirstRoute';

const getIndex = (state: { index: number }) => state.index;

export function HeaderLeft({ isModal = false }: { isModal?: boolean }) {
  const navigation = useNavigation<NavigationProp<ParamListBase>>();
  const isFocused = useIsFocused();
  const isLarge = useIsLargeScreen();
  const isFirst = useNavigationState(getIndex) === 0;
  useAndroidBackHandlerNative();
  useEscape(isModal);

  const isInDrawer = [navigation, navigation.getParent()].some(one => one?.getState()?.type === 'drawer');
  if (!isFocused) return null;
  if (isModal) return <HeaderLeftIconBack />;
  if (isFirst && !isLarge && isInDrawer) return <HeaderLeftIconMenu />;
  return navigation.canGoBack() ? <HeaderLeftIconArrow /> : null;
}

/** The left side of every header inside a modal stack. */
export function HeaderLeftModal() {
  const navigation = useNavigation();
  const isFirst = useIsFirstRoute();
  useAndroidBackHandlerNative();
  useEscape(true);
  return !isFirst && navigation.canGoBack() ? <HeaderLeftIconArrow /> : <HeaderLeftIconBack />;
}
