import { useEffect } from 'react';
import { layers } from '../platform/layers';
import { useLatest } from './form/fieldHooks';

/** For what opens within a screen: the back button closes it before it leaves the screen. */
export const useBackButton = (isOpen: boolean, close?: () => void) => {
  const latest = useLatest(close);
  useEffect(() => (isOpen ? layers.takeBack(() => latest.current?.()) : undefined), [isOpen, latest]);
};
