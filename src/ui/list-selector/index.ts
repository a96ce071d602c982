export { ListSelector, type ListSelectorProps } from './ListSelector';
export { getEmptyText, MultiSelect, type MultiSelectProps } from './MultiSelect';
export { openListSelector } from './openListSelector';
export { CLEAR, type ListOption, type OptionKey, onSearchData, type Selection } from './options';
export { ListSelectorIndex } from './screen/ListSelectorIndex';
export {
  getListSelectorSelected,
  type ListSelectorParams,
  listSelectorSelectedSelector,
  useListSelectorSelected,
} from './state';
export { useListSelector } from './useListSelector';
