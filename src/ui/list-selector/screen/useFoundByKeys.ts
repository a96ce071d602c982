import { type RefObject, useEffect, useState } from 'react';
import type { View as PlatformView, TextInputKeyPressEvent } from 'react-native';
import { isWritingWord } from '../../kit/keys';

type Key = 'ArrowDown' | 'Enter';

const enterFound = (list: HTMLElement, key: Key) => {
  const [first, another] = Array.from(
    list.querySelectorAll<HTMLElement>('[role=option]:not([aria-disabled=true])'),
  );
  first?.focus();
  // What is ticked already would be taken back.
  const isTicked = list.ariaMultiSelectable === 'true' && first?.ariaChecked === 'true';
  if (key === 'Enter' && !another && !isTicked) first?.click();
};

/** For the search above a list, in browsers: its keys lead to the first option found, and Enter takes the only one. */
export const useFoundByKeys = (list: RefObject<PlatformView | null>) => {
  const [pressed, setPressed] = useState<{ key: Key }>();
  // Once the list shows what fits the last letters.
  useEffect(() => {
    if (pressed && list.current) enterFound(list.current as unknown as HTMLElement, pressed.key);
  }, [pressed, list]);

  return (event: TextInputKeyPressEvent) => {
    const { key } = event.nativeEvent;
    const isKey = key === 'ArrowDown' || key === 'Enter';
    // The keys of the platform's shared types say no more than their name.
    if (!isKey || isWritingWord(event.nativeEvent as unknown as KeyboardEvent)) return;
    event.preventDefault();
    setPressed({ key });
  };
};
