import { DrawerActions, useNavigation } from '@react-navigation/native';
import { useMemo } from 'react';
import { AdAwareHeader, HeaderLeftIcon, HeaderRight, HeaderTitle } from '../../app/navigation/header';
import { DrawerIcon } from '../../app/navigation/header/DrawerIcon';
import useNavigationCustomOptions from '../../app/navigation/headerOptions';
import { isWeb } from '../../core/env';
import { useTranslation } from '../../i18n';
import { useIsLargeScreen, useTheme } from '../../ui/kit';

export const useLookingForPlayersHeader = (refresh: () => void, isLoading: boolean) => {
  const { t } = useTranslation();
  const theme = useTheme();
  const drawer = useNavigation().getParent();
  const isLarge = useIsLargeScreen();
  const options = useMemo(
    () => ({
      header: () => (
        <AdAwareHeader
          ignorePadding={isWeb}
          headerLeft={
            !isLarge && (
              <HeaderLeftIcon
                icon={() => <DrawerIcon parentDrawer={drawer} />}
                onPress={() => drawer?.dispatch(DrawerActions.openDrawer())}
              />
            )
          }
          headerTitle={<HeaderTitle title={t('client:lookingForPlayers.title')} />}
          headerRight={
            <HeaderRight
              icon="refresh"
              fill={isLoading ? theme.textDisabledColor : undefined}
              accessibilityLabel={t('client:lookingForPlayers.list.refresh')}
              // It keeps the focus, which a disabled button would lose.
              aria-busy={isLoading}
              onPress={() => isLoading || refresh()}
            />
          }
        />
      ),
    }),
    [t, theme, drawer, isLarge, refresh, isLoading],
  );
  useNavigationCustomOptions(options);
};
