import { type AppState, store, useSelector } from '../../core/store';
import type { CLEAR, ListOption, Selection } from './options';

// Fields and the options screen know nothing of each other. They meet in the store, under the field's name; this file
// gives what lies there its types.

/** Describes the list on screen. */
export interface ListSelectorParams {
  field?: string;
  headerTitle?: string;
  multi?: boolean;
  /** The most options with `multi`; none or 0 is no limit. */
  multiLimit?: number;
  /** A single choice can be taken back. */
  cleanSelection?: boolean;
  /** The list stays empty until something is searched for. */
  searchRequired?: boolean;
  /** Route of a screen that adds and edits options. */
  editScreenName?: string;
  borderStyle?: string;
  onSelect?: (selection: Selection) => void;
  /** Whenever the screen is left, by whatever way. */
  onGoBack?: (selection: typeof CLEAR) => void;
  /** Under the field's own name stands `{ key }`: the selection from which the screen starts. */
  [field: string]: unknown;
}

export interface ListSelectorFunctions {
  getOptions?: () => Promise<ListOption[]>;
  /** In place of the search through titles. */
  onSearch?: (text: string) => Promise<ListOption[]>;
}

export const getParams = ({ listSelector }: AppState) =>
  listSelector.listSelectorParams as ListSelectorParams;

export const getFunctions = ({ listSelector }: AppState, field: string) =>
  (listSelector.listSelectorFunctions[field] ?? {}) as ListSelectorFunctions;

export const getData = ({ listSelector }: AppState, field: string) =>
  listSelector.listSelectorData[field] as ListOption[] | undefined;

export const listSelectorSelectedSelector = ({ listSelector }: AppState, key: string) =>
  listSelector.listSelectorSelected[key] as Selection | undefined;

/** The key, the keys or `CLEAR`; nothing until the user has chosen. */
export const useListSelectorSelected = (key: string) =>
  useSelector((state: AppState) => listSelectorSelectedSelector(state, key));

/** @public */
export const getListSelectorSelected = (key: string) => listSelectorSelectedSelector(store.getState(), key);
