/*
 * Keeps the keys ticked on an options screen and ends that screen with a result. `pick` toggles a
 * key with `multi` and otherwise finishes with it at once. `finish` writes to the store, calls
 * `onSelect` and goes back, in that order.
 */
import { type NavigationProp, type ParamListBase, useNavigation } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { setListSelectorSelected, useDispatch } from '../../../core/store';
import { CLEAR, type ListOption, type OptionKey, type Selection, toKeys } from '../options';
import type { ListSelectorParams } from '../state';

/** What is chosen so far, and how it is handed back to who asked. The screen closes with it. */
export const useOptionSelection = (field: string, params: ListSelectorParams) => {
  const { multi, multiLimit } = params;
  const dispatch = useDispatch();
  const navigation = useNavigation<NavigationProp<ParamListBase>>();
  const [pending, setPending] = useState(() => {
    const start = params[field] as { key?: Selection | null } | undefined;
    return toKeys(start?.key);
  });

  // A ref changes at once, without waiting for a render, so a second quick press can neither
  // report twice nor go back two screens.
  const isFinished = useRef(false);
  const finish = (selection: Selection) => {
    if (isFinished.current) return;
    isFinished.current = true;
    dispatch(setListSelectorSelected(field, selection));
    params.onSelect?.(selection);
    navigation.goBack();
  };
  // Leaving after a choice comes through here too, so `onGoBack` gets `CLEAR` even when `onSelect`
  // has just had a key.
  useEffect(
    () => navigation.addListener('beforeRemove', () => params.onGoBack?.(CLEAR)),
    [navigation, params],
  );

  // A key ticked again moves to the end: from 1, 2, 3, toggling 2 twice gives 1, 3, 2.
  const toggle = (key: OptionKey) =>
    setPending(keys => (keys.includes(key) ? keys.filter(other => other !== key) : [...keys, key]));
  const pick = ({ key }: ListOption) => {
    if (multi) return toggle(key);
    setPending([key]);
    return finish(key);
  };
  return { pending, isFull: !!multi && !!multiLimit && pending.length >= multiLimit, toggle, pick, finish };
};
