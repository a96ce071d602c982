import type { AskBeforeClosing } from './contracts';

export const askBeforeClosing: AskBeforeClosing = () => {
  const ask = (event: Event) => event.preventDefault();
  window.addEventListener('beforeunload', ask);
  return () => window.removeEventListener('beforeunload', ask);
};
