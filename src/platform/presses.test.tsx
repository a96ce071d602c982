import { createEvent, fireEvent, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

// It leads the focus on.
await import('./focus/back');

let main: HTMLElement;
beforeEach(() => {
  main = document.body.appendChild(document.createElement('main'));
});
afterEach(() => main.remove());

/** Says whether the key gets there. */
const pressKey = (target: Element, key: string, timeStamp: number) => {
  const event = createEvent.keyDown(target, { key });
  Object.defineProperty(event, 'timeStamp', { value: timeStamp });
  const hear = vi.fn();
  target.addEventListener('keydown', hear, { once: true });
  fireEvent(target, event);
  return hear.mock.calls.length > 0;
};

const SEND = '<button id="first">SEND</button>';
const CANCEL = '<button id="next">CANCEL REQUEST</button>';
const ACCEPT = '<button id="first">Accept</button><button id="next">Accept</button>';
const BUSY = '<button id="first" disabled>Accept</button><button id="profile">ben</button>';
const FORM = '<input id="first"><input id="next">';

interface Case {
  /** What the page shows at the first press, and what it shows after that. */
  pages: string[];
  keys?: [string, string];
  wait?: number;
  arrives: boolean;
}

test.each<[string, Case]>([
  ['what stands where the button was', { pages: [SEND, CANCEL], arrives: false }],
  ['the same by the space bar', { pages: [SEND, CANCEL], keys: [' ', ' '], arrives: false }],
  ['the next request, by way of a neighbour', { pages: [ACCEPT, BUSY, CANCEL], arrives: false }],
  ['the next request, once it was read', { pages: [ACCEPT, BUSY, CANCEL], wait: 600, arrives: true }],
  ['a field that opens a page', { pages: [SEND, '<textarea id="next" readonly>'], arrives: false }],
  ['the first field of a form that opens', { pages: [SEND, '<input id="next">'], arrives: false }],
  ['a field that comes after another', { pages: ['<input id="first">', '<input id="next">'], arrives: true }],
  ['a text that may be half written', { pages: [SEND, '<textarea id="next">'], arrives: false }],
  [
    'a field whose page has done its work',
    { pages: [SEND, '<textarea id="next" readonly enterkeyhint="go">'], arrives: true },
  ],
  ['the next field of a form', { pages: [FORM], arrives: true }],
  ['the button that a field leads to', { pages: [`<input id="first">${CANCEL}`], arrives: true }],
  ['another key', { pages: [SEND, CANCEL], keys: [' ', 'Enter'], arrives: true }],
  ['the way back', { pages: [SEND, CANCEL], keys: ['Escape', 'Escape'], arrives: true }],
])('a key pressed twice: %s', async (_, { pages, keys = ['Enter', 'Enter'], wait = 300, arrives }) => {
  const [page = '', ...later] = pages;
  const find = (id: string) => main.querySelector<HTMLElement>(`#${id}`)!;
  main.innerHTML = page;
  find('first').focus();
  expect(pressKey(find('first'), keys[0], 1000)).toBe(true);
  if (!later.length) find('next').focus();
  for (const next of later) {
    main.innerHTML = next;
    await waitFor(() => expect(main.contains(document.activeElement)).toBe(true));
  }
  expect(document.activeElement).toBe(find('next'));
  expect(pressKey(find('next'), keys[1], 1000 + wait)).toBe(arrives);
});

test('the second half of a double click meets what the first has met, or nothing', () => {
  const hear = vi.fn();
  const click = (id: string, detail: number) => {
    const target = document.getElementById(id)!;
    target.onclick = () => hear(id);
    fireEvent.pointerDown(target);
    for (const type of ['mouseDown', 'mouseUp', 'click'] as const) fireEvent[type](target, { detail });
  };
  main.innerHTML = '<button id="more">+</button><button id="confirm">CONFIRM</button>';
  click('more', 1);
  click('more', 2);
  click('more', 3);
  click('confirm', 1);
  main.innerHTML = '<button id="save">SAVE</button>';
  click('save', 2);
  expect(hear.mock.calls.flat()).toEqual(['more', 'more', 'more', 'confirm']);
  // Whoever goes on means it.
  click('save', 3);
  expect(hear).toHaveBeenLastCalledWith('save');
});
