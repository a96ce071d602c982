import type { Clipboard } from './contracts';

/** Pages that came over plain HTTP from another machine have no `navigator.clipboard`. */
const copySelection = (text: string) => {
  const field = document.createElement('textarea');
  field.value = text;
  field.style.position = 'fixed';
  field.style.opacity = '0';
  document.body.append(field);
  field.select();
  const copied = document.execCommand('copy');
  field.remove();
  if (!copied) throw new Error('The browser refused to copy');
};

export const clipboard: Clipboard = {
  read: async () => (await navigator.clipboard?.readText()) ?? '',
  write: async text => (navigator.clipboard ? navigator.clipboard.writeText(text) : copySelection(text)),
};
