import { expect, test } from 'vitest';
import { processTheme } from './processTheme';
import { THEMES } from './themes';

test('references are followed to their end, and every key gets its alias', () => {
  expect(
    processTheme({ 'a-1': '$b', b: '$c', c: '#123456', 'lost-one': '$nowhere', statusBar: 'x' }),
  ).toEqual({
    'a-1': '#123456',
    a1: '#123456',
    b: '#123456',
    c: '#123456',
    'lost-one': '$nowhere',
    lostOne: '$nowhere',
    statusBar: 'x',
  });
});

const luminance = (color: string) => {
  const [r = 0, g = 0, b = 0] = [1, 3, 5].map(at => {
    const part = Number.parseInt(color.slice(at, at + 2), 16) / 255;
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
};
const contrast = (a: string, b: string) => {
  const [high = 0, low = 0] = [luminance(a), luminance(b)].sort((x, y) => y - x);
  return (high + 0.05) / (low + 0.05);
};

test.each(['LIGHT', 'DARK'] as const)('text is readable on every surface of %s', name => {
  const theme = processTheme(THEMES[name].theme);
  expect(Object.values(theme).filter(value => value.startsWith('$'))).toEqual([]);
  const texts = ['Basic', 'Hint', 'Primary', 'Success', 'Info', 'Warning', 'Danger'];
  const weak = texts.flatMap(text =>
    [1, 2, 3].flatMap(level => {
      const ratio = contrast(theme[`text${text}Color`] ?? '', theme[`backgroundBasicColor${level}`] ?? '');
      return ratio < 4.5 ? [`${text} on ${level}: ${ratio.toFixed(1)}`] : [];
    }),
  );
  expect(weak).toEqual([]);
});
