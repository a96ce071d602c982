/*
 * Draws whole surveys and works them as a user would, by role and label, to check which answers
 * open the button and what is sent. The language is set to English first because the buttons are
 * found by their translated names.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { i18n } from '../../../i18n';
import { getOptions } from './questions';
import { Survey } from './Survey';

const { Question } = Survey;
beforeEach(() => i18n.init({ lng: 'en' }));
/**
 * A name given as a string must match in full and in case: the single page says "SEND" in
 * capitals, the paged flow "Send".
 */
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const isOff = (name: string) => screen.getByRole('button', { name }).ariaDisabled === 'true';

test('options come as a text, a list or a record', () => {
  expect(getOptions('a;b')).toEqual([
    { label: 'a', value: 'a' },
    { label: 'b', value: 'b' },
  ]);
  expect(getOptions([1, { label: 'two', value: 2 }])).toEqual([
    { label: '1', value: 1 },
    { label: 'two', value: 2 },
  ]);
  expect(getOptions({ Yes: true })).toEqual([{ label: 'Yes', value: true }]);
});

test('all on one page are sent once nothing required is missing; "no" and no number are answers', () => {
  const send = vi.fn();
  render(
    <Survey inline onSubmit={send}>
      <Question id="best" type="LIST" options="Story;Fights" question="Best?" required />
      <Question field="again" type="BOOLEAN" question="Again?" required />
      <Question id="seats" type="NUMBER" question="Seats?" required />
    </Survey>,
  );
  press('Story');
  fireEvent.click(screen.getByRole('radio', { name: 'No' }));
  // No digits at the start, so the answer becomes NaN, which is enough for a required question.
  fireEvent.change(screen.getByRole('textbox', { name: 'Seats?' }), { target: { value: 'many' } });
  expect(isOff('SEND')).toBe(false);
  // The second press on the chosen option sets the answer to null, so a required one is missing
  // again.
  press('Story');
  expect(isOff('SEND')).toBe(true);
  press('Fights');
  press('SEND');
  expect(send).toHaveBeenCalledExactlyOnceWith({ best: 'Fights', again: false, seats: Number.NaN });
});

test('one after the other, a missing answer holds up its page', () => {
  const send = vi.fn();
  render(
    <Survey onSubmit={send}>
      <Question id="name" question="Name?" required />
      <Question id="more" type="SLIDER" question="More?" />
    </Survey>,
  );
  const type = (text: string) =>
    fireEvent.change(screen.getByRole('textbox', { name: 'Name?' }), { target: { value: text } });
  // There is nothing before the first page, and its required answer has not been given yet.
  expect([isOff('Back'), isOff('Continue')]).toEqual([true, true]);
  type('Mira');
  expect(isOff('Continue')).toBe(false);
  type('');
  expect(isOff('Continue')).toBe(true);
  type('Mira');
  press('Continue');
  expect(screen.getByRole('progressbar').textContent).toBe('2/2');
  // The second question is not required, so the page sends without it, and its id is absent from
  // the answers. The page stays, so the second press sends the same again.
  press('Send');
  press('Send');
  expect(send.mock.calls).toEqual([[{ name: 'Mira' }], [{ name: 'Mira' }]]);
});
