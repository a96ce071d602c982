import { useEffect } from 'react';
import { useNavigation } from '../../core/navigation';
import {
  clearListSelector,
  setListSelectorData,
  setListSelectorParams,
  setListSelectorSelected,
  useDispatch,
} from '../../core/store';
import type { ListOption } from './options';
import { type ListSelectorParams, useListSelectorSelected } from './state';

/**
 * For controls that draw themselves: what was chosen for the field, and what opens its list. The choice is forgotten when
 * the control closes, since another screen may have a field of the same name.
 */
export const useListSelector = (
  field: string,
  params: ListSelectorParams,
  options: readonly ListOption[],
) => {
  const navigation = useNavigation();
  const dispatch = useDispatch();
  const selection = useListSelectorSelected(field);
  useEffect(() => () => void dispatch(clearListSelector(field)), [dispatch, field]);

  const open = () => {
    dispatch(setListSelectorData(field, options));
    dispatch(setListSelectorParams(params));
    // Choosing the same once more must be news: the form may have changed its value since.
    dispatch(setListSelectorSelected(field, undefined));
    navigation.navigate('LIST_SELECTOR_OPTIONS');
  };
  return [selection, open] as const;
};
