import { useState } from 'react';
import { useStore } from 'react-redux';
import type { AppState } from '../../../core/store';
import { getFunctions, getParams } from '../state';
import { ListSelectorAsync } from './ListSelectorAsync';
import { ListSelectorData } from './ListSelectorData';

interface Props {
  /** A new value of `refresh` loads the options again. */
  route?: { params?: { refresh?: unknown } };
}

/** The screen of options for whichever field has opened it. */
export function ListSelectorIndex({ route }: Props) {
  const store = useStore<AppState>();
  // Read once: a field that closes empties them, and the next list to open replaces them, while this one is still seen.
  const [{ field, params, isAsync }] = useState(() => {
    const params = getParams(store.getState());
    const field = params.field ?? '';
    return { field, params, isAsync: !!getFunctions(store.getState(), field).getOptions };
  });
  return isAsync ? (
    <ListSelectorAsync field={field} params={params} refresh={route?.params?.refresh} />
  ) : (
    <ListSelectorData field={field} params={params} />
  );
}
