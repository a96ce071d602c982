// Who chooses a chat and types at once means its text, which is drawn a moment later. Until then the focus may be anywhere: in
// the chat that is left, or on a button that the next blank would press.
import { useLayoutEffect } from 'react';
import { getSyncData, ROUTE_SELECTED_CAMPAIGN } from '../../core/syncData';
import { SECOND } from '../../core/time';
import { useLatest } from '../form/fieldHooks';
import { checkWrites } from '../kit/keys';
import { canHover } from '../kit/pointer';

/** Some chats have no input. */
const PATIENCE = 5 * SECOND;

/** Who goes elsewhere does not write. */
const LEAVING = ['Tab', 'Escape', 'F6'];

let waiting: { chatId: string; typed: string; stop: () => void } | undefined;

/** Keeps what is typed from now on for the input of a chat that opens. The one that is open takes its keys itself. */
export const keepTypingFor = (chatId: string) => {
  if (waiting?.chatId === chatId) return;
  waiting?.stop();
  if (!canHover() || getSyncData(ROUTE_SELECTED_CAMPAIGN) === chatId) return;
  const keep = (event: KeyboardEvent) => {
    const { key, altKey, ctrlKey, metaKey } = event;
    // Or a question came between.
    if (LEAVING.includes(key) || document.querySelector('[aria-modal=true]')) return stop();
    if (checkWrites(event)) next.typed += key;
    else if (altKey || ctrlKey || metaKey) return;
    else if (key === 'Backspace') next.typed = Array.from(next.typed).slice(0, -1).join('');
    // What had the focus would be pressed.
    else if (key !== 'Enter' || !next.typed) return;
    event.preventDefault();
    event.stopPropagation();
  };
  const stop = () => {
    clearTimeout(timer);
    document.removeEventListener('keydown', keep, true);
    document.removeEventListener('pointerdown', stop, true);
    if (waiting === next) waiting = undefined;
  };
  const timer = setTimeout(stop, PATIENCE);
  const next = { chatId, typed: '', stop };
  waiting = next;
  document.addEventListener('keydown', keep, true);
  document.addEventListener('pointerdown', stop, true);
};

/** Gives it to the input of the chat once that has come, or is there again, and from then on takes the keys itself. */
export const useTypedAhead = (chatId: string | undefined, goOnFrom: (typed: string) => void) => {
  const latest = useLatest(goOnFrom);
  // Before the next key: the field must hold by then what was typed until now.
  useLayoutEffect(() => {
    if (!waiting || waiting.chatId !== chatId) return;
    const { typed, stop } = waiting;
    stop();
    latest.current(typed);
  }, [chatId, latest]);
};
