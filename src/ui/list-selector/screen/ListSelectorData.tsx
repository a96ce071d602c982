import { useMemo, useState } from 'react';
import { type AppState, useSelector } from '../../../core/store';
import { onSearchData } from '../options';
import { getData, type ListSelectorParams } from '../state';
import { ListSelectorOptions } from './ListSelectorOptions';

interface Props {
  field: string;
  params: ListSelectorParams;
}

/** Options that the field has given as a list. */
export function ListSelectorData({ field, params }: Props) {
  const stored = useSelector((state: AppState) => getData(state, field));
  // A field that has closed takes its options with it, while this screen may still be on its way out.
  const [options, setOptions] = useState(stored);
  if (stored && stored !== options) setOptions(stored);

  const [text, setText] = useState('');
  const found = useMemo(
    () => onSearchData(text, options, params.searchRequired),
    [text, options, params.searchRequired],
  );
  return (
    <ListSelectorOptions
      field={field}
      params={params}
      data={found}
      unfilteredData={options}
      sought={text}
      onSearch={setText}
    />
  );
}
