/*
 * Draws the check mark, in the theme's success colour, for settings rows whose matter is
 * confirmed.
 */
import { Icon, useTheme } from '../../ui/kit';

export function ConfirmedMark() {
  const { textSuccessColor } = useTheme();
  return <Icon name="checkmark-circle-2-outline" size={18} fill={textSuccessColor} />;
}
