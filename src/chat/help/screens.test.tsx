import { fireEvent, render, screen } from '@testing-library/react';
import { beforeAll, expect, test } from 'vitest';
import { i18n } from '../../i18n';
import { ChatHelp, DiceSpecification } from '.';

beforeAll(() => i18n.init());

test('the dice specification holds all its texts, and each section rolls for itself', () => {
  const { container } = render(<DiceSpecification />);
  expect(container.textContent).not.toMatch(/client:|[a-z]\.(title|description|example)/);
  expect(screen.getAllByRole('heading')).toHaveLength(14);
  const [roll] = screen.getAllByRole('button', { name: 'Roll dice' });
  fireEvent.click(roll!);
  expect(container.textContent).toContain('ceil(3 / 2) → 2');
});

test('where nothing can be formatted the syntax help begins with rolls', () => {
  const read = (hideFormattingRules?: boolean) =>
    render(<ChatHelp route={{ params: { hideFormattingRules } }} />).container.textContent;
  expect(read()).toMatch(/^Formatting:/);
  expect(read(true)).toMatch(/^Inline Rolls:/);
});
