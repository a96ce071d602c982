import { Asset } from 'expo-asset';
import once from 'lodash/once';
import { useState } from 'react';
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
  return true;
});

export const useTextFonts = () => useState(declareFaces)[0];
