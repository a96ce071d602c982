/** For browsers: the field's undo takes back only what was typed, or written in this way, and forgets all when its value is set. */
export const writeAsTyped = (field: HTMLTextAreaElement, text: string) => {
  const { value } = field;
  const shorter = Math.min(value.length, text.length);
  let start = 0;
  while (start < shorter && value[start] === text[start]) start++;
  let end = 0;
  while (end < shorter - start && value.at(-1 - end) === text.at(-1 - end)) end++;
  field.focus();
  field.setSelectionRange(start, value.length - end);
  document.execCommand?.('insertText', false, text.slice(start, text.length - end));
};
