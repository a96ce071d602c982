import { expect, test } from 'vitest';
import { STARTER_LANGUAGE_NAMES } from '../../app/home/starters';
import { LFP_BASE_FILTER } from '../../core/constants';
import { i18n, t } from '../../i18n';
import { LFP_LANGUAGES } from '../../messaging/listings/options/languages';
import { onSearchData } from '../../ui/list-selector/options';
import { getListingOptions } from '../options/lists';
import { checkIsBaseFilter, getInitialValues } from './filterForm';
import { countFilters, getServerFilters } from './serverFilters';

test('the first filter is sent as lists without conditions, and shows as one', () => {
  expect(getServerFilters(LFP_BASE_FILTER)).toEqual({
    types: ['rpg', 'chat', 'invite'],
    language: [],
    rpg: [],
    timezoneOffset: [],
    newPlayers: null,
    mature: false,
    playerSlots: null,
  });
  expect(countFilters(LFP_BASE_FILTER)).toBe(1);
});

test('what a listing chooses is found in words of the reader and of those who live there, and keeps its name', async () => {
  await i18n.init({ lng: 'es' });
  const options = getListingOptions(t, 'es');
  const find = (field: keyof typeof options, text: string) =>
    onSearchData(text, options[field]).map(({ key }) => key);
  expect(find('language', 'русск')).toEqual([STARTER_LANGUAGE_NAMES.ru]);
  expect([find('rpg', 'otro'), find('language', 'otro')]).toEqual(Array(2).fill([LFP_LANGUAGES[0]]));
  expect(find('language', 'german')).toEqual(['Deutsch']);
  for (const text of ['dnd 5e', 'D&D 5e', 'dungeons & dragons 5', 'dungeons and dragons 5e'])
    expect(find('rpg', text)).toContain('Dungeon & Dragons (D&D) 5E');
  const [madrid] = find('timezone', 'madrid');
  for (const text of ['espana', 'spain', 'romance', 'UTC+1'])
    expect(find('timezone', text)).toContain(madrid);
  expect(find('timezone', 'germany')).toEqual(find('timezone', 'deutschland'));
  expect(find('timezone', 'eeuu')).toEqual(find('timezone', 'united states'));
  expect(find('timezone', 'uk')).toContain(find('timezone', 'london')[0]);
  expect(find('timezone', '+1')[0]).toMatch(/^.UTC.01:00/);
  expect(find('timezoneOffset', '+5:45')).toEqual([75]);
});

test('ticks become types, and rows of time zones their offsets, each once', () => {
  const filters = {
    ...LFP_BASE_FILTER,
    types: { rpg: true, chat: false, invite: true, erp: true },
    timezoneOffset: [40, 41, 14, 15, 36, 37],
    mature: null,
    newPlayers: true,
    playerSlots: 3,
  };
  expect(getServerFilters(filters)).toMatchObject({
    types: ['rpg', 'invite', 'erp'],
    timezoneOffset: [2, -5, -4, 0, 1],
    playerSlots: 3,
  });
  expect(countFilters(filters)).toBe(3);
  expect(getServerFilters({ ...filters, types: { rpg: false } }).types).toEqual([]);
});

test('only what differs from the first filter counts as changed', () => {
  const values = getInitialValues(LFP_BASE_FILTER);
  expect(values.types).toEqual({ rpg: true, chat: true, invite: true });
  expect(checkIsBaseFilter(values)).toBe(true);
  expect(checkIsBaseFilter({ ...values, types: { ...values.types, erp: false } })).toBe(true);
  expect(checkIsBaseFilter({ ...values, types: { ...values.types, erp: true } })).toBe(false);
  expect(checkIsBaseFilter({ ...values, mature: null })).toBe(false);
});
