import { useTheme } from '../ui/kit';

/** Coral as text: the shade that can be read on the theme's ground. */
export const useCoralInk = () => {
  const theme = useTheme();
  return theme.statusBar === 'light-content' ? theme.colorSecondary300 : theme.colorSecondary700;
};
