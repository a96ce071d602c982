/*
 * Drives a multiple choice through the real store, with navigation mocked: a press must put the
 * parameters for the options screen into the store, and selections dispatched by hand take the
 * place of choices made there. The value lives in a small parent component, so a reported change
 * comes back as the new keys. What onChange received is collected in order and compared at the
 * end.
 */
import { NavigationContext } from '@react-navigation/native';
import { act, fireEvent, render, screen } from '@testing-library/react';
import { type ComponentProps, useState } from 'react';
import { Provider } from 'react-redux';
import { expect, it, vi } from 'vitest';
import { setListSelectorSelected, store } from '../../core/store';
import { MultiSelect } from './MultiSelect';
import { CLEAR, type OptionKey, type Selection } from './options';
import { getParams } from './state';

const OPTIONS = [
  { key: 0, title: 'Galaxy' },
  { key: 1, title: 'Harbour' },
];
const navigate = vi.fn();
const navigation = { navigate } as unknown as ComponentProps<typeof NavigationContext.Provider>['value'];

it('lists what is chosen on its screen, and takes it back', () => {
  const changes: unknown[] = [];
  const Filters = () => {
    const [keys, setKeys] = useState<readonly OptionKey[]>([1]);
    const onChange = (next: readonly OptionKey[]) => {
      changes.push(next);
      setKeys(next);
    };
    return (
      <MultiSelect
        field="rpg"
        label="System"
        value={keys}
        onChange={onChange}
        options={OPTIONS}
        multiLimit={2}
      />
    );
  };
  render(
    <Provider store={store}>
      <NavigationContext.Provider value={navigation}>
        <Filters />
      </NavigationContext.Provider>
    </Provider>,
  );
  fireEvent.click(screen.getByRole('button'));
  expect(navigate).toHaveBeenCalledWith('LIST_SELECTOR_OPTIONS');
  expect(getParams(store.getState())).toMatchObject({
    field: 'rpg',
    multi: true,
    multiLimit: 2,
    rpg: { key: [1] },
  });

  const choose = (selection: Selection) =>
    act(() => void store.dispatch(setListSelectorSelected('rpg', selection)));
  choose([1, 0]);
  expect([screen.queryByText('Galaxy'), screen.queryByText('Harbour')]).not.toContain(null);
  // The same keys in a new array are no change: they are compared by content, so nothing is added
  // to the changes here.
  choose([1, 0]);
  choose(CLEAR);
  expect(screen.queryByText('Harbour')).toBeNull();
  // Three selections, two reports; CLEAR arrives as an empty list, not as null.
  expect(changes).toEqual([[1, 0], []]);
});
