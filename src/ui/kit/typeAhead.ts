// Letters that are typed where no text is, and belong into one.
import { checkWrites, type KeyPress } from './keys';

/** Of a list with a search: letters typed in the list go there, since the focus does before they arrive. */
export const letLettersSearch = (enterSearch: () => void): object => ({
  onKeyDownCapture: (event: KeyPress) => {
    const isTyping = (event.target as Element).matches('input, textarea');
    // The space bar chooses.
    if (isTyping || event.key === ' ' || !checkWrites(event.nativeEvent)) return;
    // The list would look for them itself.
    event.stopPropagation();
    enterSearch();
  },
});

let isAhead = false;
/** Whether somebody types already what the screen that opens shall take. */
export const checkIsTypedAhead = () => isAhead;

/**
 * For a field whose text is written on another screen: what is typed until that is there is written on it, in place of
 * what was selected here.
 */
export const typeAhead = (first: KeyboardEvent) => {
  if (!checkWrites(first)) return false;
  const { value: shown, selectionStart: start, selectionEnd: end } = first.target as HTMLInputElement;
  let typed = first.key;
  let writing: ReturnType<typeof setTimeout> | undefined;
  const stop = () => {
    isAhead = false;
    clearTimeout(writing);
    document.removeEventListener('keydown', add, true);
    document.removeEventListener('focusin', write);
    document.removeEventListener('pointerdown', stop, true);
  };
  const add = (event: KeyboardEvent) => {
    if (event.key === 'Escape' || event.key === 'Tab') return stop();
    // The field would open anew.
    event.stopPropagation();
    if (checkWrites(event)) typed += event.key;
    else if (event.key === 'Backspace') typed = typed.slice(0, -1);
    else if (event.key !== 'Enter') return;
    // The new field may have the focus already, and would take this key before the earlier ones.
    event.preventDefault();
  };
  const write = ({ target }: FocusEvent) => {
    const field = target as HTMLTextAreaElement;
    if (!field.matches('input, textarea')) return;
    document.removeEventListener('focusin', write);
    // After the drawing in which it has come.
    writing = setTimeout(() => {
      stop();
      // Where nothing is selected, a field that only shows its text has no caret that anyone has seen.
      if (start !== end && field.value === shown) field.setSelectionRange(start, end);
      field.setRangeText(typed, field.selectionStart, field.selectionEnd, 'end');
      field.dispatchEvent(new Event('input', { bubbles: true }));
    });
  };
  isAhead = true;
  document.addEventListener('keydown', add, true);
  document.addEventListener('focusin', write);
  // The screen may not come, as without a network: who goes elsewhere does not want the text there.
  document.addEventListener('pointerdown', stop, true);
  return true;
};
