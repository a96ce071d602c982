export { ThemeProvider } from './AppThemeProvider';
export { getTheme } from './ThemeProvider';
export { THEMES } from './themes';
