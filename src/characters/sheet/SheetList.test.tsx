import { NavigationContext } from '@react-navigation/native';
import { render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { Sheet, SheetTemplateItem } from '../../core/records';
import type { SheetAttributeProps } from './attributes';
import { SheetList } from './SheetList';
import { useUnchangedProperties } from './useUnchangedProperties';

const draws: string[] = [];
vi.mock('./attributes', async importOriginal => {
  const original = await importOriginal<typeof import('./attributes')>();
  return {
    ...original,
    SheetNumberAtt: (props: SheetAttributeProps) => {
      draws.push(props.item.id);
      return <original.SheetNumberAtt {...props} />;
    },
  };
});

const ITEMS: SheetTemplateItem[] = [
  { id: 'all', type: 'section', label: 'All' },
  ...Array.from({ length: 60 }, (_, i) => ({ id: `f${i}`, type: 'number' as const, label: `Field ${i}` })),
];
/** As the database delivers it: new objects each time. */
const createSheet = (changed: Sheet = {}): Sheet => ({
  ...Object.fromEntries(ITEMS.map(({ id }, i) => [id, { value: i }])),
  ...changed,
});
const PAGE = { ref: () => undefined, onScroll: () => undefined };

function Delivered({ sheet }: { sheet: Sheet }) {
  return (
    <NavigationContext.Provider value={{} as never}>
      <SheetList
        {...{ items: ITEMS, isLoading: false, campaignId: 'c', characterId: 'm', page: PAGE }}
        {...{ canEdit: true, canEditLocked: false, canViewHidden: false }}
        sheet={useUnchangedProperties(sheet)}
      />
    </NavigationContext.Provider>
  );
}

test('a sheet of 60 values draws only those that have changed', () => {
  const { rerender } = render(<Delivered sheet={createSheet()} />);
  expect(draws).toContain('f2');
  draws.length = 0;
  rerender(<Delivered sheet={createSheet()} />);
  expect(draws).toEqual([]);
  rerender(<Delivered sheet={createSheet({ f2: { value: 734 } })} />);
  expect(draws).toEqual(['f2']);
  screen.getByText('734');
});
