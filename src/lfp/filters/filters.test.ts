import { expect, test } from 'vitest';
import { STARTER_LANGUAGE_NAMES } from '../../app/home/starters';
import { LFP_BASE_FILTER } from '../../core/constants';
import { onSearchData } from '../../ui/list-selector/options';
import { LANGUAGE_OPTIONS } from '../options/lists';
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

test('a language is found by how its speakers write it, and stored as listings name it', () => {
  expect(onSearchData('русск', LANGUAGE_OPTIONS).map(({ key }) => key)).toEqual([STARTER_LANGUAGE_NAMES.ru]);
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
