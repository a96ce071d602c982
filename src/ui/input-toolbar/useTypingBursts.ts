import { useEffect, useRef } from 'react';

const PAUSE_MS = 3000;

interface Handlers {
  onTypingStart?: (text: string) => void;
  onTypingEnd?: (text: string) => void;
}

/** Tells when somebody begins to type and when they have paused. */
export const useTypingBursts = (handlers: Handlers) => {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const latest = useRef(handlers);
  useEffect(() => {
    latest.current = handlers;
  });

  const stop = () => {
    clearTimeout(timer.current);
    timer.current = undefined;
  };
  useEffect(() => stop, []);

  const note = (text: string) => {
    const { onTypingStart } = latest.current;
    if (!onTypingStart || !text) return;
    if (timer.current === undefined) onTypingStart(text);
    clearTimeout(timer.current);
    timer.current = setTimeout(() => {
      timer.current = undefined;
      latest.current.onTypingEnd?.(text);
    }, PAUSE_MS);
  };
  return { note, stop };
};
