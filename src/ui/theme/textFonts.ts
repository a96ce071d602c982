import regular from '@expo-google-fonts/nunito-sans/400Regular/NunitoSans_400Regular.ttf';
import italic from '@expo-google-fonts/nunito-sans/400Regular_Italic/NunitoSans_400Regular_Italic.ttf';
import demibold from '@expo-google-fonts/nunito-sans/600SemiBold/NunitoSans_600SemiBold.ttf';
import bold from '@expo-google-fonts/nunito-sans/700Bold/NunitoSans_700Bold.ttf';
import { FontDisplay, loadAsync } from 'expo-font';
import { useEffect, useState } from 'react';
import { isWeb } from '../../core/env';
import { logger } from '../../core/logger';

const inAnyFace = (uri: number) => ({ uri, display: FontDisplay.SWAP });

/** The same names as `FONTS`. */
const loadTextFonts = () =>
  loadAsync({
    NunitoSans_400Regular: inAnyFace(regular),
    NunitoSans_600SemiBold: inAnyFace(demibold),
    NunitoSans_700Bold: inAnyFace(bold),
    NunitoSans_400Regular_Italic: inAnyFace(italic),
  }).catch(error => logger.error(error, 'loading the text fonts'));

/**
 * Whether text can be drawn. A browser shows it at once and changes the face when that has come. A phone would keep
 * the first face for good, and has the files at hand: it waits the few moments, behind the splash screen.
 */
export const useTextFonts = () => {
  const [isReady, setReady] = useState(isWeb);
  useEffect(() => void loadTextFonts().then(() => setReady(true)), []);
  return isReady;
};
