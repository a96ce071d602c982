import cloneDeep from 'lodash/cloneDeep';
import omit from 'lodash/omit';
import { createAction, createSlice, on } from './slice';

type ByField<T> = Record<string, T>;
type ListFunctions = { getOptions?: (...args: never[]) => unknown; onSearch?: (...args: never[]) => unknown };

/** Hands a list over from a form field to the screen that shows its options. It holds functions and is never saved. */
interface ListSelectorState {
  listSelectorParams: Record<string, unknown>;
  listSelectorData: ByField<unknown>;
  listSelectorSelected: ByField<unknown>;
  listSelectorFunctions: ByField<ListFunctions>;
}

const initial: ListSelectorState = {
  listSelectorParams: {},
  listSelectorData: {},
  listSelectorSelected: {},
  listSelectorFunctions: {},
};

export const setListSelectorData = createAction(
  'LIST_SELECTOR_SET_LS_DATA',
  (field: string, data: unknown) => ({ field, data }),
);
export const clearListSelector = createAction('LIST_SELECTOR_CLEAR_LS', (field: string) => field);
export const setListSelectorParams = createAction(
  'LIST_SELECTOR_SET_LS_PARAMS',
  (params: Record<string, unknown>) => params,
);
export const setListSelectorSelected = createAction(
  'LIST_SELECTOR_SET_LS_SELECTED',
  (field: string, selected: unknown) => ({ field, selected }),
);
export const setListSelectorFunctions = createAction(
  'LIST_SELECTOR_SET_LS_FUNCTIONS',
  (field: string, getOptions?: ListFunctions['getOptions'], onSearch?: ListFunctions['onSearch']) => ({
    field,
    getOptions,
    onSearch,
  }),
);

export const listSelectorReducer = createSlice(
  initial,
  on(setListSelectorData, (state, { field, data }) => ({
    ...state,
    listSelectorData: { ...state.listSelectorData, [field]: cloneDeep(data) },
  })),
  on(clearListSelector, (state, field) => ({
    listSelectorParams: {},
    listSelectorData: omit(state.listSelectorData, field),
    listSelectorSelected: omit(state.listSelectorSelected, field),
    listSelectorFunctions: omit(state.listSelectorFunctions, field),
  })),
  on(setListSelectorParams, (state, listSelectorParams) => ({ ...state, listSelectorParams })),
  on(setListSelectorSelected, (state, { field, selected }) => ({
    ...state,
    listSelectorSelected: { ...state.listSelectorSelected, [field]: cloneDeep(selected) },
  })),
  on(setListSelectorFunctions, (state, { field, getOptions, onSearch }) => ({
    ...state,
    listSelectorFunctions: { ...state.listSelectorFunctions, [field]: { getOptions, onSearch } },
  })),
);
