import { useEffect } from 'react';
import { useLatest } from '../form/fieldHooks';
import { checkWrites } from '../kit/keys';

let enterText: (() => void) | undefined;

/** Leads back into the text of the chat that is open, where there is a keyboard. */
export const goOnWriting = () => enterText?.();

/**
 * Who has pressed something beside the text and then types means the text: the letter that is on its way goes where the
 * focus is by then.
 */
export const useTypingAnywhere = (isOn: boolean, focus: () => void) => {
  const latest = useLatest(focus);
  useEffect(() => {
    if (!isOn) return undefined;
    const lead = (event: KeyboardEvent) => {
      // The space bar presses buttons and turns pages.
      const isLetter = checkWrites(event) && event.key !== ' ';
      const isTaken = event.defaultPrevented || document.activeElement?.matches('input, textarea');
      if (isLetter && !isTaken && !document.querySelector('[aria-modal=true]')) latest.current();
    };
    const enter = () => latest.current();
    enterText = enter;
    document.addEventListener('keydown', lead);
    return () => {
      if (enterText === enter) enterText = undefined;
      document.removeEventListener('keydown', lead);
    };
  }, [isOn, latest]);
};
