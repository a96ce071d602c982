import once from 'lodash/once';
import { host } from '../../core/host';
import { clearListSelector, setListSelectorData, setListSelectorParams, store } from '../../core/store';
import type { ListOption, Selection } from './options';
import type { ListSelectorParams } from './state';

/** Opens a list from anywhere; the choice reaches the callback alone. */
export const openListSelector = (
  field: string,
  params: ListSelectorParams = {},
  options: readonly ListOption[] = [],
  onSelect?: (selection: Selection) => void,
) => {
  // Once: the callback may open the next list, whose parameters must outlive the end of this one.
  const clear = once(() => store.dispatch(clearListSelector(field)));
  store.dispatch(setListSelectorData(field, options));
  store.dispatch(
    setListSelectorParams({
      ...params,
      field,
      onSelect: (selection: Selection) => {
        clear();
        onSelect?.(selection);
      },
      onGoBack: () => void clear(),
    }),
  );
  host.navigate('LIST_SELECTOR_OPTIONS');
};
