/*
 * Asks the platform for a picture's size and gives its width divided by its height, 1.5 for 300 by
 * 200.
 */
import { useEffect, useState } from 'react';
import { Image as PlatformImage } from 'react-native';

/** Of a picture; 1 until it is known. */
export const useWidthByHeight = (uri?: string) => {
  const [known, setKnown] = useState({ uri, ratio: 1 });
  useEffect(() => {
    let isShown = true;
    const keep = (width: number, height: number) => {
      if (isShown && width && height) setKnown({ uri, ratio: width / height });
    };
    if (uri) PlatformImage.getSize(uri, keep, () => undefined);
    return () => {
      isShown = false;
    };
  }, [uri]);
  // A ratio measured for the previous uri is not given out for the new one.
  return known.uri === uri ? known.ratio : 1;
};
