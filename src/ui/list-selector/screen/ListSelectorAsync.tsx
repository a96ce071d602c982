import { useEffect, useMemo, useState } from 'react';
import { useStore } from 'react-redux';
import type { AppState } from '../../../core/store';
import { onSearchData } from '../options';
import { getFunctions, type ListSelectorParams } from '../state';
import { ListSelectorOptions } from './ListSelectorOptions';
import { useNewestAnswer } from './useNewestAnswer';

interface Props {
  field: string;
  params: ListSelectorParams;
  refresh?: unknown;
}

/** Options that the field loads, and may search for itself. */
export function ListSelectorAsync({ field, params, refresh }: Props) {
  const store = useStore<AppState>();
  const { answer: all, ask: askAll } = useNewestAnswer({ isLoading: true });
  const { answer: found, ask: askFound, drop: dropFound } = useNewestAnswer();
  const [text, setText] = useState('');

  // The field's functions are new with each of its drawings, so they are read when they are needed.
  const load = () => {
    const { getOptions } = getFunctions(store.getState(), field);
    if (getOptions) void askAll(getOptions);
  };
  const find = (sought: string) => {
    const { onSearch } = getFunctions(store.getState(), field);
    if (sought && onSearch) void askFound(() => onSearch(sought));
    else dropFound();
  };
  const search = (sought: string) => {
    setText(sought);
    find(sought);
  };
  useEffect(() => {
    load();
    find(text);
    // oxlint-disable-next-line react/exhaustive-deps -- only when it is told to
  }, [refresh]);

  const matching = useMemo(
    () => onSearchData(text, all?.options, params.searchRequired),
    [text, all, params.searchRequired],
  );
  const shown = found ?? all;
  return (
    <ListSelectorOptions
      field={field}
      params={params}
      data={found ? found.options : matching}
      unfilteredData={all?.options}
      loading={shown?.isLoading}
      error={shown?.error}
      onRetry={() => (found ? find(text) : load())}
      sought={text}
      onSearch={search}
    />
  );
}
