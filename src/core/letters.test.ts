import { expect, test } from 'vitest';
import { holdsText } from './letters';

test.each([
  ['Inés Peña', 'ines pena'],
  ['Für Krüger', 'fur kruger'],
  ['Für Krüger', 'FUER KRUEGER'],
  ['Fu\u0308r', 'fuer'], // as some keyboards write it
  ['Weißdorn', 'weiss'],
  ['Ines', 'Inés'],
  ['Смелёв', 'смелев'],
  ['Anna’s Café', "anna's cafe"],
  ['Anna’s Café', 'CAFE '], // as phones complete a word
])('%s is found by %s', (name, sought) => expect(holdsText(name, sought)).toBe(true));

test.each([
  ['Fur', 'fuer'],
  ['Peña', 'penna'],
  ['alpha', '.*'],
  ['alphabet', ' bet'],
])('%s is not found by %s', (name, sought) => expect(holdsText(name, sought)).toBe(false));
