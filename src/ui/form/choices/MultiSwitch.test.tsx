import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { Form } from '..';

const OPTIONS = [
  { value: false, description: 'Hide' },
  { value: null, description: 'Show' },
  { value: true, description: 'Only these' },
];

it('tells no value from false, and shows a choice only once its owner has taken it', () => {
  const onChange = vi.fn();
  const draw = (value: unknown) => (
    <Form.MultiSwitch label="Mature" options={OPTIONS} value={value} onChange={onChange} />
  );
  const { rerender } = render(draw(null));
  const getChosen = () => screen.getAllByRole('radio').map(radio => radio.ariaChecked === 'true');
  expect(getChosen()).toEqual([false, true, false]);
  expect(screen.getByText('Show')).toBeTruthy();

  fireEvent.click(screen.getByRole('radio', { name: 'Only these' }));
  fireEvent.keyDown(screen.getByRole('radio', { name: 'Show' }), { key: 'ArrowLeft' });
  expect(onChange.mock.calls).toEqual([[true], [false]]);
  expect(getChosen()).toEqual([false, true, false]);
  rerender(draw(false));
  expect(getChosen()).toEqual([true, false, false]);
});
