import { checkIsDark } from '../core/layout/checkIsDark';
import { useTheme } from '../ui/kit';

/** Coral as text: the shade that can be read on the theme's ground. */
export const useCoralInk = () => {
  const theme = useTheme();
  return checkIsDark(theme) ? theme.colorSecondary300 : theme.colorSecondary700;
};
