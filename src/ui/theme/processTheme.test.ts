import { expect, test } from 'vitest';
import { getContrast } from './contrast';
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

test.each(['LIGHT', 'DARK'] as const)('text is readable on every surface of %s', name => {
  const theme = processTheme(THEMES[name].theme);
  expect(Object.values(theme).filter(value => value.startsWith('$'))).toEqual([]);
  const texts = ['Basic', 'Hint', 'Primary', 'Success', 'Info', 'Warning', 'Danger'];
  const weak = texts.flatMap(text =>
    [1, 2, 3].flatMap(level => {
      const ratio = getContrast(theme[`text${text}Color`] ?? '', theme[`backgroundBasicColor${level}`] ?? '');
      return ratio < 4.5 ? [`${text} on ${level}: ${ratio.toFixed(1)}`] : [];
    }),
  );
  expect(weak).toEqual([]);
});
