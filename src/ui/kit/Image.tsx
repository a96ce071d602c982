import { memo, useState } from 'react';
import { type ImageProps, Image as PlatformImage } from 'react-native';
import { useRetry } from '../../core/useRetry';

export interface KitImageProps extends ImageProps {
  /** Laid over the picture's opaque pixels. */
  tintColor?: string;
  size?: number;
}

/** One that did not come is fetched again by itself. */
export const Image = memo(function Image({ tintColor, size, style, onError, ...rest }: KitImageProps) {
  const [attempt, setAttempt] = useState(0);
  const [failure, setFailure] = useState<unknown>();
  useRetry(failure, () => setAttempt(attempt + 1), Infinity);
  return (
    <PlatformImage
      key={attempt}
      {...rest}
      onError={event => {
        setFailure(event);
        onError?.(event);
      }}
      style={[style, !!tintColor && { tintColor }, !!size && { width: size, height: size }]}
    />
  );
});
Image.displayName = 'Image';
