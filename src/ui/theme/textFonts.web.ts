import { Asset } from 'expo-asset';
import once from 'lodash/once';
import { useState } from 'react';
import { tryLater } from '../../core/persist';
import { TEXT_FACES } from './textFaces';

/** The browser fetches a face when a text first needs it, and shows one of its own until that has come. */
const declareFaces = once(() => {
  const style = document.createElement('style');
  style.textContent = Object.entries(TEXT_FACES)
    .map(([name, file]) => {
      const { uri } = Asset.fromModule(file);
      return `@font-face { font-family: ${name}; src: url("${uri}"); font-display: swap }`;
    })
    .join('\n');
  document.head.append(style);
  let tries = 0;
  document.fonts?.addEventListener('loadingerror', ({ fontfaces }) => {
    if (!fontfaces.some(({ family }) => Object.hasOwn(TEXT_FACES, family))) return;
    // A browser does not fetch a lost face again for the same rule; put in anew, it is another one.
    tryLater(() => document.head.append(style), tries++);
  });
  return true;
});

export const useTextFonts = () => useState(declareFaces)[0];
