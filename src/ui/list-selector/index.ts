export { ListSelector } from './ListSelector';
export { getEmptyText, MultiSelect } from './MultiSelect';
export { openListSelector } from './openListSelector';
export { CLEAR, type ListOption, onSearchData, type Selection } from './options';
export { ListSelectorIndex } from './screen/ListSelectorIndex';
export { getListSelectorSelected, listSelectorSelectedSelector, useListSelectorSelected } from './state';
export { useListSelector } from './useListSelector';
