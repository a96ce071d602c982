import { render, screen, waitFor } from '@testing-library/react';
import { useLayoutEffect, useState } from 'react';
import { afterEach, expect, test } from 'vitest';
import { RawModal, resetModalQueue } from '.';

const page = globalThis as { IS_REACT_ACT_ENVIRONMENT?: boolean };
const wasActing = page.IS_REACT_ACT_ENVIRONMENT;
afterEach(() => {
  page.IS_REACT_ACT_ENVIRONMENT = wasActing;
  resetModalQueue();
});

const find = (name: string) => screen.getByText(name);
let isGone = false;

/** Walks on when the modal has left the page, and the platform has not given the focus back yet. */
function Leaving() {
  useLayoutEffect(
    () => () =>
      queueMicrotask(() => {
        find('first').focus();
        queueMicrotask(() => {
          find('first').dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowUp', bubbles: true }));
          isGone = true;
        });
      }),
    [],
  );
  return null;
}

function Page() {
  const [isOpen, setOpen] = useState(false);
  const [, setLeft] = useState(false);
  return (
    <>
      <button type="button" onClick={() => setOpen(!isOpen)}>
        opener
      </button>
      {/* What is drawn anew as it loses the focus brings React to the modal's end within the key press. */}
      <button type="button" onBlur={() => setLeft(true)} onKeyDown={() => find('second').focus()}>
        first
      </button>
      <button type="button">second</button>
      <RawModal visible={isOpen}>
        <Leaving />
      </RawModal>
    </>
  );
}

test('who goes on by keys while a modal goes is not led back', async () => {
  render(<Page />);
  // As in the app: effects come when React has time.
  page.IS_REACT_ACT_ENVIRONMENT = false;
  find('opener').focus();
  find('opener').click();
  await waitFor(() => expect(document.activeElement).not.toBe(find('opener')));
  find('opener').click();
  await waitFor(() => expect(isGone).toBe(true));
  // The end has come by then.
  await new Promise(resolve => void setTimeout(resolve, 50));
  expect(document.activeElement).toBe(find('second'));
});
