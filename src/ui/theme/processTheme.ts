import type palette from '@eva-design/eva/themes/light.json';

/** Key to value; a value that begins with "$" names another key. */
export type RawTheme = Record<string, string>;

type CamelCase<S extends string> = S extends `${infer Head}-${infer Tail}`
  ? `${Head}${Capitalize<CamelCase<Tail>>}`
  : S;

type ThemeColor = CamelCase<keyof typeof palette> | 'transparent' | 'statusBar';

/** Every value under its own key and under a camelCase alias, which screens read. */
export type Theme = Record<ThemeColor, string> & Record<string, string>;

const getAlias = (key: string) =>
  key.replace(/-+(.)|(\d)([a-z])/g, (_, afterHyphen?: string, digit?: string, afterDigit?: string) =>
    afterHyphen ? afterHyphen.toUpperCase() : `${digit}${afterDigit?.toUpperCase()}`,
  );

const findThemeValue = (theme: RawTheme, key: string): string | undefined => {
  const seen = new Set<string>();
  let value = theme[key];
  while (value?.startsWith('$') && !seen.has(value)) {
    seen.add(value);
    value = theme[value.slice(1)];
  }
  return value;
};

export const getThemeValue = (theme: RawTheme, value: string) =>
  findThemeValue(theme, value.startsWith('$') ? value.slice(1) : value) || value;

export const processTheme = (theme: RawTheme): Theme => {
  const resolved: Record<string, string> = {};
  for (const [key, value] of Object.entries(theme)) {
    resolved[key] = resolved[getAlias(key)] = getThemeValue(theme, value);
  }
  return resolved as Theme;
};
