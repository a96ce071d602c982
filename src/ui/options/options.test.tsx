import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { resetModalQueue } from '../modal';
import { MoreOptions, type MoreOptionsProps, type Option } from '.';

afterEach(() => {
  cleanup();
  resetModalQueue();
});

test.each([390, 1280])(
  'at %i points entries are made at each opening; a press acts, then closes',
  async width => {
    const size = vi.spyOn(document.documentElement, 'clientWidth', 'get').mockReturnValue(width);
    window.dispatchEvent(new Event('resize'));
    const calls: string[] = [];
    const entries: Option[] = [
      { title: 'Archive', onPress: () => calls.push('archive') },
      { title: 'Mute', onPress: () => calls.push('mute'), disabled: true },
      { title: 'Report' },
    ];
    const getOptions = vi.fn(async () => entries);
    const draw = (props: Partial<MoreOptionsProps>) => (
      <MoreOptions
        visible
        onDismiss={() => calls.push('close')}
        getOptions={getOptions}
        HeaderComponent={<b>Ben</b>}
        warning="Rolls stay"
        {...props}
        accessibilityLabel="Options: Ben"
      />
    );
    const { rerender } = render(draw({}));
    for (const name of ['Mute', 'Report', 'Archive']) {
      fireEvent.click(await screen.findByRole('menuitem', { name }));
    }
    expect(calls).toEqual(['archive', 'close']);
    screen.getByRole('dialog', { name: 'Options: Ben' });
    screen.getByRole('menu', { description: 'Rolls stay' });
    expect(!!screen.queryByText('Ben')).toBe(width < 992);

    rerender(draw({ visible: false }));
    await waitFor(() => expect(screen.queryByRole('menuitem')).toBeNull());
    entries.splice(0, 3, { title: 'Unarchive' });
    rerender(draw({}));
    await screen.findByRole('menuitem', { name: 'Unarchive' });
    expect(getOptions).toHaveBeenCalledTimes(2);
    size.mockRestore();
    window.dispatchEvent(new Event('resize'));
  },
);
