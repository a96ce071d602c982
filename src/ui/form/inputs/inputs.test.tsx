import { act, fireEvent, render, screen } from '@testing-library/react';
import { type ComponentProps, useState } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { i18n } from '../../../i18n';
import { Form } from '..';
import { Input } from './Input';
import { maskNumber, maskText, parseNumber } from './mask';
import { Search } from './Search';

afterEach(() => void vi.useRealTimers());

const getBox = () => screen.getByRole<HTMLInputElement>('textbox');
const type = (text: string) => fireEvent.change(getBox(), { target: { value: text } });

it.each([
  ['1230', '99:99', '12:30'],
  ['12', '99:99', '12'],
  ['1:2x3456', '99:99', '12:34'],
  ['ab12', '99:99', '12'],
  ['éa9', 'AS-*', 'éa-9'],
  ['5', '(99)', '(5'],
])('fits %s into %s', (text, pattern, masked) => expect(maskText(text, pattern)).toBe(masked));

it('reads numbers as they are typed', () => {
  const typed = ['-3,5', '1..5', '', '-', '12345678901234567', '14 - 6', '+5', '-2+.3--', '9-'];
  expect(typed.map(maskNumber)).toEqual(
    ['-3,5', '1.5', '', '-', '123456789012345', '14 - 6', '5', '-2+.3-', '9-'], // as shown
  );
  const numbers = [-3.5, 1.5, null, null, 123456789012345, 8, 5, -1.7, 9];
  expect(typed.map(text => parseNumber(text, '.'))).toEqual(numbers);
});

it.each(['8/10', 'd6', '12a', 'many', '8 10', '3.1.27', '14−6'])('makes no number of %s', text => {
  expect(parseNumber(text, '.')).toBeNaN();
});

it('refuses what is no number as a whole, and keeps the one that is stored', async () => {
  const onSubmit = vi.fn();
  render(
    <Form initialValues={{ grit: 300, old: '12/20' }} onSubmit={onSubmit}>
      <Form.Input field="grit" label="Grit" number />
      <Form.Input field="old" label="Old" number />
      <Form.Submit>SAVE</Form.Submit>
    </Form>,
  );
  const grit = screen.getByLabelText<HTMLInputElement>('Grit');
  const save = () => act(async () => void fireEvent.click(screen.getByText('SAVE')));
  act(() => grit.focus());
  fireEvent.change(grit, { target: { value: 'd6' } });
  act(() => grit.blur());
  await save();
  expect([grit.value, grit.getAttribute('aria-invalid'), onSubmit.mock.calls]).toEqual(['d6', 'true', []]);
  fireEvent.change(grit, { target: { value: '14-6' } });
  await save();
  expect(onSubmit.mock.calls[0]?.[0]).toEqual({ grit: 8, old: '12/20' });
});

it.each([
  ['1.200', 1200, 1.2],
  ['1,200', 1.2, 1200],
  ['1 200', 1200, 1200],
  ['1.5', 1.5, 1.5],
  ['12,25', 12.25, 12.25],
  ['0.125', 0.125, 0.125],
  ['1234.567', 1234.567, 1234.567],
  ['1.200,5', 1200.5, 1200.5],
  ['1,200.5', 1200.5, 1200.5],
  ['1.200.300', 1_200_300, 1_200_300],
  ['1.200-50', 1150, -48.8],
  ['-1.200', -1200, -1.2],
])('reads %s as %d in German, as %d in English', (text, german, english) => {
  expect([parseNumber(text, ','), parseNumber(text, '.')]).toEqual([german, english]);
});

it('counts the characters that are left, in place of the accessory', () => {
  const accessory = <i>accessory</i>;
  const { rerender, container } = render(<Input value="abc" maxLength={20} accessoryRight={accessory} />);
  expect(container.textContent).toBe('17');
  rerender(<Input value="" maxLength={20} />);
  expect(container.textContent).toBe('20');
  rerender(<Input value={'x'.repeat(21)} maxLength={20} />);
  expect(container.textContent).toBe('-1');
  rerender(<Input value="abc" maxLength={20} hideRemainingChars accessoryRight={accessory} />);
  expect(container.textContent).toBe('accessory');
});

it('is as high as its form asks for', () => {
  render(<Form.Input multiline minHeight={120} />);
  expect(getComputedStyle(getBox()).minHeight).toBe('120px');
});

/** Answers everything that the field reports while the steps run. */
const collect = (props: ComponentProps<typeof Form.Input>, steps: () => void) => {
  const reported: unknown[] = [];
  const Screen = () => {
    const [value, setValue] = useState(props.value);
    const onChangeText = (next: unknown) => {
      reported.push(next);
      setValue(next);
    };
    return <Form.Input {...props} value={value} onChangeText={onChangeText} />;
  };
  render(<Screen />);
  act(() => getBox().focus());
  steps();
  act(() => getBox().blur());
  return { reported, shown: getBox().value };
};

it('writes a number as the language does, and stores what that language reads', async () => {
  await act(() => i18n.changeLanguage('de'));
  const { reported, shown } = collect({ number: true, value: 7.5 }, () => {
    expect(getBox().value).toBe('7,5');
    type('1.200');
    expect(getBox().value).toBe('1.200');
  });
  expect([reported, shown]).toEqual([[1200], '1200']);
  await act(() => i18n.changeLanguage('en'));
});

it.each<[string, ComponentProps<typeof Form.Input>, string[], unknown[], string]>([
  ['cuts the blanks around a text', {}, ['Anna '], ['Anna ', 'Anna'], 'Anna'],
  ['unless told otherwise', { trim: false }, ['Anna '], ['Anna '], 'Anna '],
  ['stores numbers', { number: true, value: 5 }, ['5x', '51', ''], [51, null], ''],
  ['shows the outcome on leaving', { number: true }, ['14-', '14-6'], [14, 8], '8'],
  ['stores no number that it could not show', { number: true }, ['0.0000001'], [0], '0'],
  ['takes a decimal point', { number: true }, ['1', '1.', '1.5'], [1, 1.5], '1.5'],
  ['refuses what the parse drops', { parse: '# ', value: 'ab' }, ['ab#', 'a bc'], ['abc'], 'abc'],
  [
    'shows the format and stores it on leaving',
    { format: value => (typeof value === 'string' ? value.toUpperCase() : ''), parse: text => text },
    ['ref'],
    ['ref', 'REF'],
    'REF',
  ],
  ['formats nothing without a parse', { format: () => 'no', value: 'yes' }, [], [], 'yes'],
  ['shows a plain number', { value: 5 }, [], [], '5'],
  ['reports nothing when an empty field is passed through', { value: null }, [], [], ''],
])('%s', (_, props, texts, reported, shown) => {
  expect(collect(props, () => texts.forEach(type))).toEqual({ reported, shown });
});

it('searches once the typing rests, and never loses a letter to a late answer', () => {
  vi.useFakeTimers();
  const onChangeText = vi.fn();
  const draw = (value: string) => <Search value={value} onChangeText={onChangeText} />;
  const { rerender, unmount } = render(draw(''));
  for (const text of ['d', 'dr', 'dra']) type(text);
  act(() => void vi.advanceTimersByTime(299));
  expect(onChangeText).not.toHaveBeenCalled();
  act(() => void vi.advanceTimersByTime(1));
  type('drag');
  rerender(draw('dra'));
  expect(getBox().value).toBe('drag');
  fireEvent.click(screen.getByRole('button'));
  act(() => void vi.runAllTimers());
  expect([onChangeText.mock.calls, getBox().value]).toEqual([[['dra'], ['']], '']);
  type('dragon');
  unmount();
  act(() => void vi.runAllTimers());
  expect(onChangeText).toHaveBeenCalledTimes(2);
});

it('hides a password until asked, and trims none', () => {
  const onChangeText = vi.fn();
  render(<Form.Password label="Password" onChangeText={onChangeText} />);
  const box = screen.getByLabelText<HTMLInputElement>('Password');
  expect(box.type).toBe('password');
  fireEvent.click(screen.getByRole('button'));
  expect(box.type).toBe('text');
  fireEvent.change(box, { target: { value: ' a ' } });
  fireEvent.blur(box);
  expect(onChangeText.mock.calls).toEqual([[' a ']]);
});

it('shows no password to who types on after the tab key', () => {
  const onSubmitEditing = vi.fn();
  render(<Form.Password label="Password" onSubmitEditing={onSubmitEditing} />);
  const box = screen.getByLabelText<HTMLInputElement>('Password');
  const eye = screen.getByRole('button');
  const press = (key: string) => {
    // A browser clicks unless the key is taken from it.
    if (fireEvent.keyDown(eye, { key }) && key !== 'a') fireEvent.click(eye);
  };
  act(() => eye.focus());
  for (const key of ['Enter', 'a', ' ']) press(key);
  expect([box.type, onSubmitEditing.mock.calls.length]).toEqual(['password', 1]);
  act(() => eye.blur());
  act(() => eye.focus());
  press(' ');
  expect(box.type).toBe('text');
});
