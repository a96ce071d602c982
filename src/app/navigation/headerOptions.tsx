import { useNavigation } from '@react-navigation/native';
import { useLayoutEffect, useMemo } from 'react';
import { HeaderSaveButton, type HeaderSaveButtonProps } from './header/HeaderSaveButton';
import { HeaderTitle, type HeaderTitleProps } from './header/HeaderTitle';
import type { ScreenOptions } from './screenOptions';
import { useUnsavedChangesGuard } from './unsavedChanges';

// How a screen sets its own header, whichever navigator holds it.

const NONE = {};

export default function useNavigationCustomOptions(options: ScreenOptions = NONE) {
  const navigation = useNavigation();
  useLayoutEffect(() => navigation.setOptions(options), [navigation, options]);
}

export const useHeaderTitleOptions = (
  title?: HeaderTitleProps['title'],
  subtitle?: HeaderTitleProps['subtitle'],
  titleProps?: Partial<HeaderTitleProps>,
  options?: ScreenOptions,
) =>
  useNavigationCustomOptions(
    useMemo(
      () => ({
        headerTitle: () => <HeaderTitle title={title} subtitle={subtitle} {...titleProps} />,
        ...options,
      }),
      [title, subtitle, titleProps, options],
    ),
  );

type Save = () => unknown;

export const useSaveHeader = (
  saveOrProps: Save | (HeaderSaveButtonProps & { onSave?: Save }) | undefined,
  buttonProps: HeaderSaveButtonProps = NONE,
) => {
  const { onSave, ...props } =
    typeof saveOrProps === 'object' ? saveOrProps : { ...buttonProps, onSave: saveOrProps };
  useNavigationCustomOptions({ headerRight: () => <HeaderSaveButton {...props} onPress={() => onSave?.()} /> });
};

/** Gives the function that lets the screen go, see `useUnsavedChangesGuard`. */
export const useUnsavedChangesHeader = (
  save: Save,
  hasChanges: boolean,
  buttonProps: HeaderSaveButtonProps = NONE,
) => {
  useSaveHeader(save, { disabled: !hasChanges, status: 'basic', ...buttonProps });
  return useUnsavedChangesGuard(hasChanges, save);
};
