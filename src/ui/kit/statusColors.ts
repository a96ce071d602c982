/*
 * Turns a status into colours. The fills are only names, one for each state of a control, and must
 * still be looked up; the text function reads the given theme and returns its value.
 */
import type { Theme } from '../theme/processTheme';
import { styleName } from '../theme/styles';
import type { TextStatus } from './Text';

export type Status = TextStatus | 'dark';

// Warm and green fills are light: the darker steps of the scale keep white labels readable on them.
export const FILLS: Record<Status, [rest: string, hover: string, pressed: string]> = {
  basic: ['colorBasic300', 'colorBasic400', 'colorBasic500'],
  control: ['colorBasic100', 'colorBasic200', 'colorBasic300'],
  dark: ['colorBasic900', 'colorBasic800', 'colorBasic1000'],
  primary: ['colorPrimary500', 'colorPrimary600', 'colorPrimary700'],
  success: ['colorSuccess800', 'colorSuccess900', 'colorSuccess900'],
  info: ['colorInfo500', 'colorInfo600', 'colorInfo700'],
  warning: ['colorWarning700', 'colorWarning800', 'colorWarning900'],
  danger: ['colorDanger600', 'colorDanger700', 'colorDanger800'],
};

/**
 * A status for which the theme has no text colour of its own gets the basic one.
 */
export const getStatusTextColor = (theme: Theme, status: Status) =>
  theme[styleName('text', `${status}-color`)] ?? theme.textBasicColor;
