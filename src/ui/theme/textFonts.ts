import { loadAsync } from 'expo-font';
import { useEffect, useState } from 'react';
import { logger } from '../../core/logger';
import { TEXT_FACES } from './textFaces';

/** Whether text can be drawn. A phone keeps the first face for good: it waits for the files, behind the splash screen. */
export const useTextFonts = () => {
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    void loadAsync(TEXT_FACES)
      .catch(error => logger.error(error, 'loading the text fonts'))
      .then(() => setReady(true));
  }, []);
  return isReady;
};
